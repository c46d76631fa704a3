import { spawnSync } from 'node:child_process'
import {
  copyFileSync,
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  rmSync,
  symlinkSync,
  writeFileSync,
} from 'node:fs'
import { dirname, join } from 'node:path'
import { buildSite } from '../scripts/buildSite.ts'
import { installBrowser, root, stop } from '../scripts/setup.js'
import { checkSite } from '../scripts/siteAddress.ts'
import { manifest, phoneManifest } from '../src/config/manifest.ts'
import { androidFiles, faultOfIcon } from './androidFiles.ts'
import { findKeys } from './keys.ts'
import { checkPackages } from './leastVersions.ts'
import { drawPictures } from './pictures.ts'
import { folderOf, ownPlugins, packages, pluginsOf, type Platform } from './plugins.ts'
import { privacyManifest } from './privacyManifest.ts'
import { projectChanges } from './projectChanges.ts'
import { faultOfSettings, readSettings, warningsOf } from './settings.ts'

/** `npm run phone`: the Android and iOS projects in `phone/build`, made anew each time. */
const project = join(root, 'phone/build')
const settings = readSettings(root)
const { appId } = settings
const iconFile = join(root, 'public/icon.svg')
const icon = existsSync(iconFile)
  ? readFileSync(iconFile, 'utf8')
  : stop('public/icon.svg is missing: the icons of the apps are drawn from it.')

const write = (file: string, content: string | object) => {
  mkdirSync(dirname(join(project, file)), { recursive: true })
  writeFileSync(join(project, file), typeof content === 'string' ? content : JSON.stringify(content, null, 2))
}

const readWith = (passage: string, folder: string, file: string) => {
  const text = readFileSync(join(folder, file), 'utf8')
  if (!text.includes(passage)) throw new Error(`${file} has no passage ${passage}`)
  return text
}

/** Replaces a passage that the project's template is known to have. */
const change = (file: string, passage: string, replacement: string) => {
  const text = readWith(passage, project, file)
  write(
    file,
    text.replace(passage, () => replacement),
  )
}

/** Capacitor asks for Node.js 22; the npm package `node` brings one where it is missing. */
const findNode = () => {
  if (Number(process.versions.node.split('.')[0]) >= 22) return process.execPath
  const options = ['-y', '--prefer-offline', '--fetch-retries=1', '-p', 'node@22']
  const { status, stdout } = spawnSync('npx', [...options, 'node', '-p', 'process.execPath'], {
    encoding: 'utf8',
    stdio: ['ignore', 'pipe', 'inherit'],
    shell: process.platform === 'win32',
  })
  if (status === 0) return stdout.trim()
  return stop(
    'The phone projects need Node.js 22, and npm could not fetch it: it tells above why. Try again with a network, or install Node.js 22.',
  )
}

const run = (program: string, ...args: string[]) => {
  const { status, stdout } = spawnSync(node, [join(root, 'node_modules', program), ...args], {
    cwd: project,
    stdio: ['ignore', 'pipe', 'inherit'],
    // Capacitor runs CocoaPods and Xcode where it finds them, but the Podfile isn't finished yet. On a Mac it refuses to
    // work without CocoaPods: there any program will do.
    env: { ...process.env, PATH: project, CAPACITOR_COCOAPODS_PATH: node },
  })
  if (status !== 0) throw new Error(`${program} ${args.join(' ')} failed\n${stdout}`)
}

const plugins = (platform: Platform) => pluginsOf(platform, { hasPush: Boolean(settings.pushFile) })

const capacitorConfig = (platform: Platform) => ({
  appId,
  appName: manifest.name,
  webDir: 'web',
  includePlugins: plugins(platform),
  plugins: {
    // Requests leave the phone from native code, so that the back end needs to know no other origin.
    CapacitorHttp: { enabled: true },
    SplashScreen: {
      launchAutoHide: false,
      launchFadeOutDuration: 0,
      showSpinner: true,
      backgroundColor: '#ffffff',
      spinnerColor: '#f9452b',
    },
    SystemBars: { insetsHandling: 'native', initialViewportFitValueHint: 'cover' },
    LocalNotifications: { smallIcon: 'ic_notification' },
    // On Android its library starts when a person pays with it, see `platform/payment.ts`.
    CapacitorWechat: platform === 'ios' && settings.wechat.appId ? settings.wechat : {},
    LiveUpdate: {
      ...(settings.updateKey && { publicKey: settings.updateKey }),
      readyTimeout: 10000,
      autoDeleteBundles: true,
    },
    Alipay: { scheme: settings.urlSchemes[0] ?? '' },
  },
})

/** Who loses the key that signs his app can never update it again. */
const removeProjects = () => {
  if (!existsSync(project)) return
  const { pushFile } = settings
  const kept = [...findKeys(project), ...(pushFile.startsWith(join(project, '/')) ? [pushFile] : [])]
  if (kept.length)
    stop(
      `phone/build is made anew, but this in it is yours:\n${kept.join('\n')}\nMove it out of this project, or delete it if you have it elsewhere.`,
    )
  rmSync(project, { recursive: true })
}

/** A project of its own, so that Capacitor's files stay out of the root; packages are found further up. */
const start = async () => {
  removeProjects()
  write('package.json', { name: 'tovalen-phone', private: true, dependencies: packages })
  mkdirSync(join(project, 'node_modules'))
  for (const name of Object.keys(ownPlugins)) {
    symlinkSync(folderOf(name), join(project, 'node_modules', name), 'junction')
  }
  await buildSite(join(project, 'web'), { root })
}

const MAIN = 'android/app/src/main'

const finishAndroid = () => {
  const { minSdk, targetSdk, abis } = phoneManifest.android
  const { versionName, versionCode } = manifest
  change('android/variables.gradle', 'minSdkVersion = 24', `minSdkVersion = ${minSdk}`)
  change('android/variables.gradle', 'targetSdkVersion = 36', `targetSdkVersion = ${targetSdk}`)
  change('android/app/build.gradle', 'versionCode 1\n', `versionCode ${versionCode}\n`)
  change(
    'android/app/build.gradle',
    'versionName "1.0"\n',
    `versionName "${versionName}"\n        ndk { abiFilters ${abis.map((abi) => `"${abi}"`).join(', ')} }\n`,
  )
  for (const [file, content] of Object.entries(androidFiles(appId, icon))) write(`${MAIN}/${file}`, content)
  // A backup would hold the login's token. From Android 12 on the first attribute says nothing of the move to a new
  // phone: the rules forbid that.
  change(
    `${MAIN}/AndroidManifest.xml`,
    'android:allowBackup="true"',
    'android:allowBackup="false"\n        android:dataExtractionRules="@xml/data_extraction_rules"',
  )
  change(
    `${MAIN}/res/values/styles.xml`,
    '<item name="android:background">@drawable/splash</item>',
    `<item name="windowSplashScreenBackground">#ffffff</item>
        <item name="windowSplashScreenAnimatedIcon">@drawable/launch_icon</item>
        <item name="windowSplashScreenAnimationDuration">900</item>`,
  )
  for (const folder of readdirSync(join(project, MAIN, 'res'))) {
    rmSync(join(project, MAIN, 'res', folder, 'splash.png'), { force: true })
  }
  if (settings.pushFile) {
    copyFileSync(settings.pushFile, join(project, 'android/app/google-services.json'))
  }
}

const PUSH_ANSWERS = `
    func application(_ application: UIApplication, didRegisterForRemoteNotificationsWithDeviceToken deviceToken: Data) {
        NotificationCenter.default.post(name: .capacitorDidRegisterForRemoteNotifications, object: deviceToken)
    }

    func application(_ application: UIApplication, didFailToRegisterForRemoteNotificationsWithError error: Error) {
        NotificationCenter.default.post(name: .capacitorDidFailToRegisterForRemoteNotifications, object: error)
    }
`

const ACTIVITIES = `
    private var launchActivities: Set<NSUserActivity> = []

    /// The plugins listen once the view has appeared.
    @objc private func passOnLaunchActivities() {
        for userActivity in launchActivities {
            passOn(userActivity)
        }
        launchActivities = []
    }

    private func passOn(_ userActivity: NSUserActivity) {
        NotificationCenter.default.post(
            name: Notification.Name("capacitorContinueUserActivity"),
            object: ["userActivity": userActivity]
        )
    }
`

const COVER = `
    /// What the task switcher shows in place of write-off codes and identity numbers.
    private lazy var cover: UIView = {
        let view = UIImageView(image: UIImage(named: "Splash"))
        view.backgroundColor = .white
        view.contentMode = .scaleAspectFill
        view.autoresizingMask = [.flexibleWidth, .flexibleHeight]
        return view
    }()

    func sceneDidEnterBackground(_ scene: UIScene) {
        guard let window = window else { return }
        cover.frame = window.bounds
        window.addSubview(cover)
    }

    func sceneWillEnterForeground(_ scene: UIScene) {
        cover.removeFromSuperview()
    }
`

/** WeChat answers by a universal link. Its plugin waits for the whole activity; Capacitor hands on only the address. */
const passOnActivities = () => {
  const plugin = 'ios/Sources/CapacitorWechatPlugin/CapacitorWechatPlugin.swift'
  for (const passage of [
    'name: Notification.Name("capacitorContinueUserActivity")',
    'object["userActivity"] as? NSUserActivity',
  ]) {
    readWith(passage, folderOf('@capgo/capacitor-wechat'), plugin)
  }
  const scene = 'ios/App/App/SceneDelegate.swift'
  const connect =
    'SceneDelegateProxy.shared.scene(scene, willConnectTo: session, options: connectionOptions)\n'
  change(
    scene,
    connect,
    `launchActivities = connectionOptions.userActivities
        NotificationCenter.default.addObserver(self, selector: #selector(passOnLaunchActivities), name: .capacitorViewDidAppear, object: nil)
        ${connect}`,
  )
  const proceed = 'SceneDelegateProxy.shared.scene(scene, continue: userActivity)\n'
  change(scene, `${proceed}    }\n`, `${proceed}        passOn(userActivity)\n    }\n${ACTIVITIES}`)
}

/** Files that Xcode copies into the app are listed in its project, each under ids of its own. */
const addResource = (name: string) => {
  const file = 'ios/App/App.xcodeproj/project.pbxproj'
  const [build, reference] = ['70BA1E00000000000000B001', '70BA1E00000000000000B002']
  const addBefore = (passage: string, line: string) => change(file, passage, `${line}${passage}`)
  addBefore(
    '/* End PBXBuildFile section */',
    `\t\t${build} /* ${name} in Resources */ = {isa = PBXBuildFile; fileRef = ${reference} /* ${name} */; };\n`,
  )
  addBefore(
    '/* End PBXFileReference section */',
    `\t\t${reference} /* ${name} */ = {isa = PBXFileReference; lastKnownFileType = text.xml; path = ${name}; sourceTree = "<group>"; };\n`,
  )
  addBefore('\t\t\t\t504EC3131FED79650016851F /* Info.plist */,\n', `\t\t\t\t${reference} /* ${name} */,\n`)
  addBefore(
    '\t\t\t\t504EC30F1FED79650016851F /* Assets.xcassets in Resources */,\n',
    `\t\t\t\t${build} /* ${name} in Resources */,\n`,
  )
}

const coverInTaskSwitcher = () => {
  const start = 'var window: UIWindow?\n'
  change('ios/App/App/SceneDelegate.swift', start, `${start}${COVER}`)
}

const finishIos = () => {
  const start = 'var window: UIWindow?\n'
  change('ios/App/App/AppDelegate.swift', start, `${start}${PUSH_ANSWERS}`)
  write('ios/App/App/PrivacyInfo.xcprivacy', privacyManifest(plugins('ios').map(folderOf)))
  addResource('PrivacyInfo.xcprivacy')
  passOnActivities()
  coverInTaskSwitcher()
  // The payment providers ship static libraries.
  change('ios/App/Podfile', 'use_frameworks!\n', 'use_frameworks! :linkage => :static\n')
  change('ios/App/Podfile', '  # Add your Pods here\n', "  pod 'WechatOpenSDK', :path => '../../../wechat'\n")
}

const add = (platform: Platform, ...options: string[]) => {
  write('capacitor.config.json', capacitorConfig(platform))
  run('@capacitor/cli/bin/capacitor', 'add', platform, ...options)
}

const readLevel = (file: string, pattern: RegExp) =>
  Number(pattern.exec(readFileSync(join(project, file), 'utf8'))?.[1])

/** An update of a plugin may ask for newer systems; Gradle and CocoaPods would say so only when the app is built. */
const checkPlugins = () => {
  const levels = {
    minSdk: phoneManifest.android.minSdk,
    compileSdk: readLevel('android/variables.gradle', /compileSdkVersion = (\d+)/),
    ios: readLevel('ios/App/Podfile', /platform :ios, '([\d.]+)'/),
  }
  const faults = (['android', 'ios'] as const).flatMap((platform) =>
    checkPackages([`@capacitor/${platform}`, ...plugins(platform)].map(folderOf), platform, levels),
  )
  if (faults.length) stop(faults.join('\n'))
}

const fault = faultOfSettings(settings) ?? faultOfIcon(icon) ?? (await checkSite(settings.siteRoot)).fault
if (fault) stop(fault)
for (const warning of warningsOf(settings)) console.warn(warning)
installBrowser()
const node = findNode()
await start()
add('android')
add('ios', '--packagemanager', 'CocoaPods')
checkPlugins()
write('changes.yaml', projectChanges(settings))
run('@trapezedev/configure/bin/trapeze', 'run', 'changes.yaml', '-y', '--quiet')
finishAndroid()
finishIos()
await drawPictures(project, icon)
console.log('The phone projects are ready: phone/build/android and phone/build/ios.')
