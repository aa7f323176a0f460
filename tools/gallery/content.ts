import type { Plugin } from 'vite';
import { contentFile, contentList } from '../../world/content/content.ts';

/** Serves the game's content beside the program, each file made when it is first asked for. */
export const content = (): Plugin => ({
  name: 'content',
  configureServer({ middlewares }) {
    middlewares.use(async (request, response, next) => {
      const path = decodeURIComponent((request.url ?? '').split('?')[0]).slice(1);
      if (path === 'content.json') {
        response.end(JSON.stringify(Object.fromEntries(contentList().map((file) => [file, 1]))));
        return;
      }
      if (!path.startsWith('res/')) {
        next();
        return;
      }
      const file = await contentFile(path).catch((error) => {
        console.error(error);
        return null;
      });
      response.statusCode = file ? 200 : 404;
      response.end(file ?? undefined);
    });
  },
});
