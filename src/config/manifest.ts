/** What the phone builds are made from; the running app reads its name and its version. */
export const manifest = {
  name: 'Tovalen',
  description: '',
  versionName: '1.0.59',
  versionCode: 159,
  requestTimeout: 60000,
}
