import { MUIButton } from '#engine/ui/base/button';
import { MUIImage } from '#engine/ui/base/image';
import { MUIImageLabel } from '#engine/ui/base/imageLabel';
import { MUILabel } from '#engine/ui/base/label';
import { view } from '#engine/ui/base/view';

/** A red packet to open. */
export class RedPacketPanel extends view('redpacket/redpacketpanel', {
  btnClose: MUIButton,
  labCue: MUILabel,
  labCue1: MUILabel,
  labGold: MUILabel,
  btnChai: MUIButton,
  labTime: MUILabel,
}) {}

/** The content of a red packet, and the share of each player. */
export class RedPacketCue extends view('redpacket/redpacketcue', {
  btnClose: MUIButton,
  labCue: MUILabel,
  labCue1: MUILabel,
  labGold: MUILabel,
  imglabNum: MUIImageLabel,
  imgGold: MUIImage,
  imgList: MUIImage,
}) {}

export class RedPacketListInfo extends view('redpacket/redpacketlistinfo', {
  imgBg: MUIImage,
  imgList: MUIImage,
  labName1: MUILabel,
  labBDGold: MUILabel,
  labTime: MUILabel,
  imgGood: MUIImage,
}) {}

/** All red packets that the player has received. */
export class RedPacketMain extends view('redpacket/redpacketmain', {
  btnClose: MUIButton,
  labName: MUILabel,
  labGold: MUILabel,
  labCaozuo: MUILabel,
  labCue: MUILabel,
  labCue1: MUILabel,
  labGold1: MUILabel,
  labNone: MUILabel,
  imgList: MUIImage,
}) {}

export class RedPacketListInfo1 extends view('redpacket/redpacketlistinfo1', {
  imgList: MUIImage,
  labName1: MUILabel,
  labBDGold: MUILabel,
  labTime: MUILabel,
  imgGood: MUIImage,
  btnCaozuo: MUIButton,
}) {}
