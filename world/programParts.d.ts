/** See `ProgramParts` in `src/engine/net/codec.ts`. */
interface ProgramParts {
  server: true;
}
