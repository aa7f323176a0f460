import { Mgr } from '#game/main/mgr';
import { TaskInfoItem } from '#game/ui/task';

export interface EscortLine {
  title: string;
  des: string;
}

/** The escort that is under way: a tap goes on with it. */
export class TaskInfoItemExtClientOnly extends TaskInfoItem {
  data: EscortLine | null = null;

  override Init(): void {
    super.Init();
    this.imgWancheng.visible = this.imgXuanzhong.visible = this.btnGo.visible = false;
    this.OnClick(() => {
      Mgr.convoy.ContinueConvoy();
      Mgr.player.ShowShortChatState();
    });
  }

  override OnPressed(isPressed: boolean): void {
    this.imgTaskBg.opacity = isPressed ? 160 : 255;
  }

  UpdateData(line: EscortLine): void {
    this.data = line;
    this.labTitle.SetString(line.title);
    this.labDesc.SetString(line.des);
  }
}
