/** Which of the two connections a request takes while the one to a battle server is up. */
export enum Route {
  None = -1,
  Main = 0,
  Cross = 1,
  Both = 2,
}

const RangeOfIds = (first: number, last: number) => Array.from({ length: last - first + 1 }, (_, i) => first + i);

const battleServerRequestIds = [
  ...RangeOfIds(102201, 102209), // fighting
  102212, // attacks of mounts and pets
  ...RangeOfIds(101201, 101209), // moving, entering and changing maps
  ...RangeOfIds(101212, 101215),
  100203, // map loaded
  100204, // heartbeat
  ...RangeOfIds(103201, 103205), // revive, PK state, auto-fight
  103210, // look at another player
  103211, // window size
  108209, // bag
  108211,
  ...RangeOfIds(136201, 136204), // meditation
  200201, // GM command
  210201, // roll for a drop
  250201, // log in there and quit
  250202,
  255203,
  135202, // war-soul
];

/** A battle server has no transfers and no copies of a map (分线). */
const blockedRequestIds = [101210, 101216, 101211];

/** Both servers must know that the player mounts. */
const bothServersRequestIds = [214204];

/** Whatever is not named here takes the main connection. */
export const routes: [id: number, route: Route][] = [
  ...battleServerRequestIds.map((id): [number, Route] => [id, Route.Cross]),
  ...blockedRequestIds.map((id): [number, Route] => [id, Route.None]),
  ...bothServersRequestIds.map((id): [number, Route] => [id, Route.Both]),
];
