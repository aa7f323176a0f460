import { declarations } from './known/declared.ts';

/** Prints everything that travels or is stored, for those who write servers and content. */
console.log(JSON.stringify(declarations));
