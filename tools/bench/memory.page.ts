/** Bytes of each picture that the browser holds for drawing, counted where they are handed over. */
const held = new WeakMap<WebGLTexture, number>();
const bound = new WeakMap<WebGL2RenderingContext, WebGLTexture | null>();
let sum = 0;

const bytesPerPixel = 4;
const gl = WebGL2RenderingContext.prototype;
const { bindTexture, texImage2D, texStorage2D, deleteTexture } = gl;

function hold(context: WebGL2RenderingContext, width: number, height: number): void {
  const texture = bound.get(context);
  if (!texture) return;
  const bytes = width * height * bytesPerPixel;
  sum += bytes - (held.get(texture) ?? 0);
  held.set(texture, bytes);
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
  sum -= (texture && held.get(texture)) ?? 0;
  if (texture) held.delete(texture);
  deleteTexture.call(this, texture);
};

const pictures = { megabytes: () => sum / 2 ** 20 };
export type Pictures = typeof pictures;
Object.assign(window, { pictures });

await import('./crowd.page');
