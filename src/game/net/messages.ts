/// <reference types="vite/client" />
import { RegisterMessages } from './messagePool';

/** What a feature's message files declare can be received, served and listed. */
const files = import.meta.glob<Record<string, unknown>>('../module/**/*{Messages,Records}.ts', { eager: true });

for (const file of Object.values(files)) RegisterMessages(file);
