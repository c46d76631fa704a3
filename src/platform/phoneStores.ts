import { registerPlugin } from '@capacitor/core'

export { Preferences } from '@capacitor/preferences'

interface KeychainPlugin {
  readToken(): Promise<{ value?: string }>
  writeToken(options: { value: string }): Promise<void>
  removeToken(): Promise<void>
}

/** Only iPhones have it, see `phone/keychain`. No backup takes what lies there to another phone. */
export const Keychain = registerPlugin<KeychainPlugin>('Keychain')
