import './crowd.page';

/** Every picture that the browser holds for drawing, counted where it is handed over. */
const held = new Map<WebGLTexture, readonly [width: number, height: number]>();
const bound = new WeakMap<WebGL2RenderingContext, WebGLTexture | null>();

const bytesPerPixel = 4;
const gl = WebGL2RenderingContext.prototype;
const { bindTexture, texImage2D, texStorage2D, deleteTexture } = gl;

function hold(context: WebGL2RenderingContext, width: number, height: number): void {
  const texture = bound.get(context);
  if (texture) held.set(texture, [width, height]);
}

gl.bindTexture = function (target, texture) {
  bound.set(this, texture);
  bindTexture.call(this, target, texture);
};
gl.texImage2D = function (this: WebGL2RenderingContext, ...given: any[]) {
  (texImage2D as (...given: unknown[]) => void).apply(this, given);
  const [width, height] = given.length > 6 ? [given[3], given[4]] : [given[5].width, given[5].height];
  hold(this, width, height);
} as typeof texImage2D;
gl.texStorage2D = function (target, levels, format, width, height) {
  texStorage2D.call(this, target, levels, format, width, height);
  hold(this, width, height);
};
gl.deleteTexture = function (texture) {
  if (texture) held.delete(texture);
  deleteTexture.call(this, texture);
};

const pictures = {
  megabytes: () =>
    [...held.values()].reduce((sum, [width, height]) => sum + width * height * bytesPerPixel, 0) / 2 ** 20,
  /** The largest first, for whoever finds too much. */
  sizes: () => [...held.values()].sort(([a, b], [c, d]) => c * d - a * b).map((size) => size.join('x')),
};
export type Pictures = typeof pictures;
Object.assign(window, { pictures });
