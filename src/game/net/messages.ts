/// <reference types="vite/client" />
import { RegisterMessages } from './messagePool';

/** All files that declare a feature's messages and records. */
const files = import.meta.glob<Record<string, unknown>>('../module/**/*{Messages,Records}.ts', { eager: true });

for (const file of Object.values(files)) RegisterMessages(file);
