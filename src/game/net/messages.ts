import * as cross from '#game/module/cross/crossMessages';
import * as login from '#game/module/login/loginMessages';
import { RegisterMessages } from './messagePool';

/** One line for each module's message file: what is named here can be received, served and listed. */
for (const file of [cross, login]) RegisterMessages(file);
