/** The registry through which every part of the client reaches every manager; filled once by `InitManagers`. */
export const Mgr = {} as Managers;

export interface Managers {
  [name: string]: any;
}
