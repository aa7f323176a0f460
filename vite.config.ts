import { defineConfig } from 'vite';

export default defineConfig({
  base: './',
  publicDir: false,
  build: {
    outDir: 'dist',
    // Many iPhones get no newer Safari. It can't read the static blocks of classes, which are part of ES2022.
    target: ['es2022', 'safari15.4'],
    chunkSizeWarningLimit: 4000,
    rolldownOptions: {
      // `view[displayStatus]` becomes `view.globalDisplayStatus`: see src/platform/pixiInternals.ts.
      optimization: { inlineConst: { mode: 'all', pass: 1 } },
      output: {
        // Message, table and screen classes are found by their names while the game runs.
        keepNames: true,
        // An update replaces files under the names that they had.
        entryFileNames: '[name].js',
        chunkFileNames: '[name].js',
        assetFileNames: '[name][extname]',
      },
    },
  },
  server: { host: '127.0.0.1', hmr: false, watch: null },
  clearScreen: false,
});
