import { existsSync, readFileSync } from 'node:fs'
import { join } from 'node:path'

/** The store refuses apps that don't say why they use certain functions of the system. */
const ENTRY =
  /<key>NSPrivacyAccessedAPIType<\/key>\s*<string>(\w+)<\/string>\s*<key>NSPrivacyAccessedAPITypeReasons<\/key>\s*<array>(.*?)<\/array>/gs

/** The reasons that the packages' own documents ask an app to give. */
export const readReasons = (documents: string[]) => {
  const reasons = new Map<string, Set<string>>()
  for (const text of documents) {
    const entries = [...text.matchAll(ENTRY)]
    if (!entries.length && text.includes('NSPrivacyAccessedAPICategory'))
      throw new Error(`A plugin asks for a reason in a new form: ${text.slice(0, 80)}`)
    for (const [, type, list] of entries) {
      const known = reasons.get(type) ?? new Set()
      for (const [, reason] of list.matchAll(/<string>([\w.]+)<\/string>/g)) known.add(reason)
      reasons.set(type, known)
    }
  }
  return reasons
}

const entry = ([type, reasons]: [string, Set<string>]) => `
		<dict>
			<key>NSPrivacyAccessedAPIType</key>
			<string>${type}</string>
			<key>NSPrivacyAccessedAPITypeReasons</key>
			<array>${[...reasons].map((reason) => `<string>${reason}</string>`).join('')}</array>
		</dict>`

/** What the app sends to the operator's back end, always together with who sends it. Apple's names, its spelling too. */
const SENT = [
  'Name',
  'PhoneNumber',
  'EmailAddress',
  'PhysicalAddress',
  // Hosts of live shows give their WeChat name.
  'OtherUserContactInfo',
  // Bank cards and Alipay accounts, to which money is paid out.
  'PaymentInfo',
  'PreciseLocation',
  'PhotosorVideos',
  'CustomerSupport',
  // Reviews, travel notes and comments.
  'OtherUserContent',
  'SearchHistory',
  'UserID',
  // The push service's id of the phone.
  'DeviceID',
  'PurchaseHistory',
  // Which goods people have looked at and liked.
  'ProductInteraction',
  // Identity numbers, birthdays and number plates.
  'OtherDataTypes',
]

const sentEntry = (name: string) => `
		<dict>
			<key>NSPrivacyCollectedDataType</key>
			<string>NSPrivacyCollectedDataType${name}</string>
			<key>NSPrivacyCollectedDataTypeLinked</key>
			<true/>
			<key>NSPrivacyCollectedDataTypeTracking</key>
			<false/>
			<key>NSPrivacyCollectedDataTypePurposes</key>
			<array><string>NSPrivacyCollectedDataTypePurposeAppFunctionality</string></array>
		</dict>`

export const privacyManifest = (folders: string[]) => {
  const documents = folders
    .map((folder) => join(folder, 'README.md'))
    .filter(existsSync)
    .map((file) => readFileSync(file, 'utf8'))
  return `<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE plist PUBLIC "-//Apple//DTD PLIST 1.0//EN" "http://www.apple.com/DTDs/PropertyList-1.0.dtd">
<plist version="1.0">
<dict>
	<key>NSPrivacyTracking</key>
	<false/>
	<key>NSPrivacyCollectedDataTypes</key>
	<array>${SENT.map(sentEntry).join('')}
	</array>
	<key>NSPrivacyAccessedAPITypes</key>
	<array>${[...readReasons(documents)].map(entry).join('')}
	</array>
</dict>
</plist>
`
}
