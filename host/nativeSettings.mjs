/** Settings of every client that runs beside a host; a world or a publisher adds its servers and addresses. */
export const nativeSettings = {
  /** The server list is taken as it is given. */
  type: 3,
  isNative: true,
  isWebMode: true,
  storagePath: 'update/',
  downloadPath: 'files/',
  engineVersion: '1.0',
};
