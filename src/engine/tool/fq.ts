import { ToolBase } from './toolBase';

/** The short way to the log. */
export const Fq = { Log: ToolBase.Log, Error: ToolBase.LogError, Assert: ToolBase.Assert };
