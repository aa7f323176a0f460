import { ParseUtil } from '#game/utils/parseUtil';
import { Q_extra } from './bean/global';

/**
 * What only some servers have, and what counts without it. Each entry applies only if the table `q_extra` has a row with
 * its name, which the bundled world has.
 */
const defaults = {
  /**
   * Ids of side quests that form interludes, from the first to the one after the last: their parts follow one another,
   * and are handed in by themselves or to an NPC.
   */
  interludes: [0, 0] as [firstId: number, endId: number],
  /** The quest tracker shows the names of side quests. Without them, it shows how much is done. */
  sideQuestNames: false,
  /** The step of the main quest that ends the experience dungeon at the eighth wave; 0 for none. */
  experienceDungeonQuest: 10_076,
  /** Buttons on the main screen to which the icons of new functions fly, by function id, if not to the usual ones. */
  functionButtons: {} as Readonly<Record<number, string>>,
  /** What the investment plan costs and returns. Its window says so before the player buys it. */
  investmentPlanText: '',
  /** How much gold the first recharge gives, as a multiple of the usual. */
  firstRechargeFactor: 5,
  /**
   * Effects that mark on the ground where an attack will hit: the radius of each in pixels, by `effectModelId`. They are
   * drawn, and auto-fight steps out of them.
   */
  dangerMarks: {} as Readonly<Record<number, number>>,
  /** Whether the light swords of job 2 are fans: 剑 at the end of their names becomes 扇, and they have other pictures. */
  lightFans: false,
  /**
   * Whether figures in windows wear outfits, whose previews have the numbers of `q_art`, and cloaks, whose clasps are
   * pictures of their own. Disguises then hold a simple weapon, and lists of outfits and disguises have pictures of the
   * figures. The team window asks for its members' records, which say what they wear.
   */
  outfitPreviews: false,
  /**
   * Large figures of bosses on the pages of the tower and of the linked servers' dungeon: each has this number + the
   * body's. The page of the field bosses has some, too, by the number of the head. Without them, the tower and that page
   * show the figures of the map.
   */
  bossFigures: 0,
  /**
   * Whether fights stay near the player. Outside dungeons, the attack and skill buttons then find only monsters some steps
   * away in full view and bosses on the screen, not all that auto-fight would go on to, and prefer the nearest to one
   * that the player has left without ever choosing it. A player who stands idle strikes back at any monster, also if
   * another target is selected.
   */
  fightsNearby: false,
  /** Talks and mails show large paintings of NPCs, by their ids. */
  npcPaintings: false,
  /** Ids of the maps that the world map shows, in the order of its buttons, if they aren't the usual ones. */
  worldMaps: [] as readonly number[],
  /**
   * What a boss says as it falls covers the screen for a moment. Outside dungeons, the player's victory over it is then
   * celebrated with coins and large words.
   */
  bossEndings: false,
  /** Maps have animals, passers-by and other animated details, which `res/map/<number>/life.json` describes. */
  mapDetails: false,
  /** The shop also takes items from players, and refills a list for its `refreshCost`. */
  shopBuysItems: false,
  /**
   * Once the day's runs of team dungeons are used up, players can go along on others without a reward. The lobby and
   * the victory say so. If `autoLoop` of the team is 0, the victory doesn't offer another run.
   */
  unpaidTeamRuns: false,
  /** The book boy's growth line can be advanced on a page of its own, to which the page of the book boy's gear leads. */
  bookBoyLinePage: false,
  /** The settings leave out the range of auto-fight, which this server doesn't use. */
  hidesFightRange: false,
  /** Names of slots for gear that differ from the usual ones, by the gear's item type and the slot's number. */
  slotNames: {} as Readonly<Record<number, readonly string[]>>,
  /** Own sounds of skills, by skill id. One of them is played: res/sound/skill/<name>.mp3. */
  skillSounds: {} as Readonly<Record<number, readonly string[]>>,
};

export type Extras = typeof defaults;

/** Returns the value that the server's tables give this entry, or what counts without a row. */
export const Extra = <Name extends keyof Extras>(name: Name): Extras[Name] =>
  ParseUtil.ReadJson<Extras[Name]>(Q_extra.Get(name)?.q_value) ?? defaults[name];
