import { drawSheet } from '../screen/sheets.ts';

await drawSheet(import.meta.url);
