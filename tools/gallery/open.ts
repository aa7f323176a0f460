import type { Page } from 'playwright-core';
import { launchBrowser } from '../browser.ts';
import { serveGallery } from './server.ts';

export interface OpenGallery {
  page: Page;
  /** Calls a function of the gallery in its page. */
  ask(call: 'names' | 'show' | 'leaks' | 'times', ...args: (string | number)[]): Promise<any>;
  close(): Promise<void>;
}

export async function openGallery(viewport = { width: 1334, height: 750 }): Promise<OpenGallery> {
  // The content is read while the browser starts.
  const serving = serveGallery();
  const browser = await launchBrowser();
  const page = await browser.newPage({ viewport });
  page.on('pageerror', (error) => console.error(error.stack));
  page.on('console', (message) => message.type() === 'error' && console.error(message.text()));
  const { address, close } = await serving;
  await page.goto(address);
  await page.waitForFunction('window.gallery');
  return {
    page,
    ask: (call, ...args) => page.evaluate(`gallery.${call}(...${JSON.stringify(args)})`),
    async close() {
      await browser.close();
      close();
    },
  };
}
