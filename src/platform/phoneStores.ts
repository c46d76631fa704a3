import { registerPlugin } from '@capacitor/core'

export { Preferences } from '@capacitor/preferences'

interface KeychainPlugin {
  readToken(): Promise<{ value?: string }>
  writeToken(options: { value: string }): Promise<void>
  removeToken(): Promise<void>
}

/** Only on iPhones (`phone/keychain`). Unlike the other store it isn't copied to another phone by a backup. */
export const Keychain = registerPlugin<KeychainPlugin>('Keychain')
