import { ToolBase } from './toolBase';

/** Short names for logging. */
export const Fq = { Log: ToolBase.Log, Error: ToolBase.LogError, Assert: ToolBase.Assert };
