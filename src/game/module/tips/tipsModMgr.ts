import type { Point } from '#platform/point';
import { AlertExt } from './alertExt';
import { TipsEnum } from './tipsEnum';

/** Everything that the player is told in passing: messages, questions, floating notices, the marquee. */
export class TipsModMgr {
  /** The message box, for those who need more than `Tell` and `Ask`. */
  readonly alert = AlertExt;

  /** A message that must be read. */
  Tell(html: string, onFunc?: () => void): void {
    AlertExt.Show(html, TipsEnum.BUTTON_SURE, { _onFunc: onFunc });
  }

  /** A question to say yes or no to. */
  Ask(html: string, onFunc: () => void, offFunc?: () => void): void {
    AlertExt.Show(html, TipsEnum.BUTTON_SURE_AND_FALSE, { _onFunc: onFunc, _offFunc: offFunc });
  }

  ShowNotice(
    _html: string,
    _showtype?: number,
    _where?: Point | null,
    _color?: number | string,
    _size?: number,
  ): void {}
}
