import { defineConfig } from 'vite';

export default defineConfig({
  base: './',
  publicDir: false,
  build: {
    outDir: 'dist',
    target: 'es2022',
    chunkSizeWarningLimit: 4000,
    // Message, table and screen classes are found by their names while the game runs.
    rollupOptions: { output: { keepNames: true } },
  },
  server: { host: '127.0.0.1', hmr: false, watch: null },
  clearScreen: false,
});
