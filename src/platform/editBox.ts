import { director } from './director';
import { Node } from './node';
import { Text } from './text';

export interface EditDelegate {
  began?(box: EditBox): void;
  changed?(box: EditBox, text: string): void;
  ended?(box: EditBox): void;
  returned?(box: EditBox): void;
}

export interface EditStyle {
  font?: string;
  size?: number;
  color?: number;
  placeholder?: string;
  placeholderColor?: number;
  maxLength?: number;
  password?: boolean;
  digits?: boolean;
}

const css = (color: number) => `#${color.toString(16).padStart(6, '0')}`;

/**
 * One line of typed text. While it is edited, a real input lies over it, since only that brings the phone's keyboard
 * and the ways to write Chinese; otherwise the text is drawn like any other.
 */
export class EditBox extends Node {
  delegate: EditDelegate | null = null;
  private readonly label: Text;
  private content = '';
  private input: HTMLInputElement | null = null;
  private style: Required<EditStyle>;

  constructor(width: number, height: number, style: EditStyle = {}) {
    super();
    this.style = {
      font: '',
      size: 22,
      color: 0xffffff,
      placeholder: '',
      placeholderColor: 0x8c7b68,
      maxLength: 0,
      password: false,
      digits: false,
      ...style,
    };
    this.label = new Text('', { font: this.style.font, size: this.style.size });
    this.label.setAnchor(0, 0.5);
    this.addChild(this.label);
    this.setContentSize(width, height);
    this.show();
    this.onTouch({
      swallow: true,
      began: (touch) => this.containsWorldPoint(touch.x, touch.y) && this.isShownAt(touch.x, touch.y),
      ended: (touch) => {
        if (this.containsWorldPoint(touch.x, touch.y)) this.open();
      },
    });
  }

  setStyle(style: EditStyle): void {
    Object.assign(this.style, style);
    this.label.setStyle({ font: this.style.font, size: this.style.size });
    this.show();
  }

  override setContentSize(width: number, height: number): void {
    super.setContentSize(width, height);
    this.label?.setPosition(0, height / 2);
  }

  get text(): string {
    return this.content;
  }

  set text(text: string) {
    this.content = this.allowed(text);
    if (this.input) this.input.value = this.content;
    this.show();
  }

  get isEditing(): boolean {
    return this.input !== null;
  }

  private allowed(text: string): string {
    const { digits, maxLength } = this.style;
    const kept = digits ? text.replace(/\D/g, '') : text.replace(/[\r\n]/g, '');
    return maxLength > 0 ? Array.from(kept).slice(0, maxLength).join('') : kept;
  }

  private show(): void {
    const { password, color, placeholder, placeholderColor } = this.style;
    const text = password ? '●'.repeat(Array.from(this.content).length) : this.content;
    this.label.text = text || placeholder;
    this.label.textColor = text ? color : placeholderColor;
  }

  open(): void {
    const screen = director.screen;
    if (this.input || !screen) return;
    const { size, color, password, digits } = this.style;
    const input = document.createElement('input');
    input.type = password ? 'password' : 'text';
    input.inputMode = digits ? 'numeric' : 'text';
    input.value = this.content;
    input.autocomplete = 'off';
    input.spellcheck = false;
    const corner = this.toWorld(0, this.height);
    const box = screen.canvas.getBoundingClientRect();
    const { scale } = screen;
    input.style.cssText = `position:fixed;left:${box.left + corner.x * scale}px;top:${box.bottom - corner.y * scale}px;
      width:${this.width * scale}px;height:${this.height * scale}px;font-size:${size * scale}px;color:${css(color)};
      font-family:KaiTi,serif;background:none;border:0;outline:0;padding:0;margin:0;box-sizing:border-box`;
    input.addEventListener('input', (event) => {
      if ((event as InputEvent).isComposing) return;
      this.typed(input);
    });
    input.addEventListener('compositionend', () => this.typed(input));
    input.addEventListener('keydown', (event) => {
      if (event.isComposing || (event.key !== 'Enter' && event.key !== 'Escape')) return;
      input.blur();
      if (event.key === 'Enter') this.delegate?.returned?.(this);
    });
    input.addEventListener('blur', () => this.close());
    this.input = input;
    this.label.visible = false;
    document.body.append(input);
    input.focus();
    this.delegate?.began?.(this);
  }

  private typed(input: HTMLInputElement): void {
    const text = this.allowed(input.value);
    if (text !== input.value) input.value = text;
    if (text === this.content) return;
    this.content = text;
    this.delegate?.changed?.(this, text);
  }

  close(): void {
    const { input } = this;
    if (!input) return;
    this.input = null;
    this.typed(input);
    input.remove();
    this.label.visible = true;
    this.show();
    this.delegate?.ended?.(this);
  }

  override onExit(): void {
    this.close();
    super.onExit();
  }
}
