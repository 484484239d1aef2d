// `npm run ios` and `npm run android` make the phone's project, or bring it up to date. Whatever the project needs is
// put in here, so nothing is ever changed in ios/ or android/ by hand.
import { spawnSync } from 'node:child_process'
import { existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { homedir } from 'node:os'
import { findBrowser, installBrowser, installPackages, root, run } from './install.mjs'

const platform = process.argv[2]
const isIos = platform === 'ios'
process.chdir(root)
installPackages()
await installBrowser()
const { chromium } = await import('@playwright/test')
const { loadEnv, runnerImport } = await import('vite')
const settings = loadEnv('production', root)
if (settings.VITE_APP_ID) process.env.VITE_APP_ID = settings.VITE_APP_ID

run('npx', 'vite', 'build')
if (!existsSync(platform)) {
  // The first sync of a new iOS project looks for the wrong package manager and fails; the one below counts.
  spawnSync('npx', ['cap', 'add', platform, ...isIos ? ['--packagemanager', 'SPM'] : []])
}
// The sync reads it.
if (isIos) change('ios/App/App.xcodeproj/project.pbxproj', [/(?<=IPHONEOS_DEPLOYMENT_TARGET = ).*(?=;)/g, '15.0'])
run('npx', 'cap', 'sync', platform)

const { version } = JSON.parse(readFileSync('package.json', 'utf8'))
/** 8.13.0 is build 81300. */
const build = version.split('.').reduce((number, part) => number * 100 + Number(part), 0)

if (isIos) {
  change(
    'ios/App/App.xcodeproj/project.pbxproj',
    [/(MARKETING_VERSION = ).*;/g, `$1${version};`],
    [/(CURRENT_PROJECT_VERSION = ).*;/g, `$1${build};`],
  )
  const ownScheme = '<key>CFBundleURLSchemes</key><array><string>$(PRODUCT_BUNDLE_IDENTIFIER)</string></array>'
  const mapSchemes = '<string>iosamap</string><string>baidumap</string>'
  const texts = Object.entries({ CFBundleDevelopmentRegion: 'zh_CN', ...await purposes() })
  change(
    'ios/App/App/Info.plist',
    [/\s*<key>(CFBundleDevelopmentRegion|NS\w+UsageDescription)<\/key>\s*<string>.*<\/string>/g, ''],
    [/\n<\/dict>\s*<\/plist>/, texts.map(([key, text]) => `\n\t<key>${key}</key>\n\t<string>${text}</string>`).join('') + '$&'],
    // Alipay comes back by an address whose scheme is the app's id.
    [/\s*<key>CFBundleURLTypes<\/key>[^]*?<\/dict>\s*<\/array>/, ''],
    [/\n<\/dict>\s*<\/plist>/, `\n\t<key>CFBundleURLTypes</key>\n\t<array><dict>${ownScheme}</dict></array>$&`],
    // iOS tells whether an app is installed only for the schemes named here.
    [/\s*<key>LSApplicationQueriesSchemes<\/key>[^]*?<\/array>/, ''],
    [/\n<\/dict>\s*<\/plist>/, `\n\t<key>LSApplicationQueriesSchemes</key>\n\t<array>${mapSchemes}</array>$&`],
  )
}
else {
  change('android/app/build.gradle', [/versionName ".*"/, `versionName "${version}"`], [/versionCode \d+/, `versionCode ${build}`])
  // Older ones install no update that an app hands over.
  change('android/variables.gradle', [/(?<=minSdkVersion = )\d+/, '24'])
  change(
    'android/app/src/main/AndroidManifest.xml',
    // A backup would take the sign-in along.
    [/(?<=android:allowBackup=)"true"/, '"false"'],
    // An uploaded video passes through the memory.
    [/<application(?! android:largeHeap)/, '$& android:largeHeap="true"'],
    // The keyboard shortens the page, so that a form's submit bar stands above it.
    [/<activity(?! android:windowSoft)/, '$& android:windowSoftInputMode="adjustResize"'],
  )
  // Android 15 does that only for an app that is not drawn under its bars.
  const withinBars = '<item name="android:windowOptOutEdgeToEdgeEnforcement">true</item>'
  const resources = 'android/app/src/main/res'
  const styles = readFileSync(`${resources}/values/styles.xml`, 'utf8').replaceAll(withinBars, '')
  writeFileSync(`${resources}/values/styles.xml`, styles)
  mkdirSync(`${resources}/values-v35`, { recursive: true })
  writeFileSync(`${resources}/values-v35/styles.xml`, styles.replace(/<style name="AppTheme\.NoActionBar[^>]*>/g, `$&${withinBars}`))
}

await drawPictures()

if (!settings.VITE_API_URL?.startsWith('http')) {
  console.log('\nOn a phone the app finds no travel service until .env names one in VITE_API_URL.')
}
const androidKits = [process.env.ANDROID_HOME, process.env.ANDROID_SDK_ROOT, `${homedir()}/Library/Android/sdk`, `${homedir()}/Android/Sdk`]
const canCompile = isIos ? spawnSync('xcodebuild', ['-version']).status === 0 : androidKits.some(path => path && existsSync(path))
const nextStep = canCompile
  ? `Open it with "npx cap open ${platform}"`
  : `Compiling it needs ${isIos ? 'Xcode' : 'the Android SDK'}, which was not found here`
console.log(`\n${platform}/ is ready. ${nextStep}.`)

function change(file, ...replacements) {
  writeFileSync(file, replacements.reduce((text, [from, to]) => text.replace(from, to), readFileSync(file, 'utf8')))
}

/** Puts our icon in the place of the one that the project came with. */
async function drawPictures() {
  const browser = await chromium.launch({ executablePath: findBrowser() })
  const page = await browser.newPage()
  const icon = readFileSync('public/static/icon.svg', 'base64')
  for (const name of readdirSync(platform, { recursive: true }).filter(name => /(AppIcon|ic_launcher|splash)[^/]*\.png$/.test(name))) {
    const path = `${platform}/${name}`
    const header = readFileSync(path)
    await page.setViewportSize({ width: header.readUInt32BE(16), height: header.readUInt32BE(20) })
    const [ground, size] = name.includes('splash') ? ['#fff', 25] : ['#057bff', name.includes('foreground') ? 80 : 100]
    await page.setContent(`<body style="margin:0;height:100vh;display:grid;place-items:center;background:${ground}">
      <img src="data:image/svg+xml;base64,${icon}" style="width:${size}vmin">`)
    await page.screenshot({ path })
  }
  await browser.close()
}

/** What iOS tells the user when it asks for a permission: the app's own explanation. */
async function purposes() {
  const { module: { permissions } } = await runnerImport('/src/common/utils/permission.ts', { resolve: { alias: { '@': `${root}/src` } } })
  const purpose = key => permissions[key].tips.split('：')[1]
  return {
    NSLocationWhenInUseUsageDescription: purpose('location'),
    NSCameraUsageDescription: purpose('camera'),
    NSPhotoLibraryUsageDescription: purpose('album'),
    NSPhotoLibraryAddUsageDescription: '用于把酒店入住单保存到相册',
    NSMicrophoneUsageDescription: purpose('record'),
    NSContactsUsageDescription: purpose('contact'),
    NSCalendarsUsageDescription: purpose('calendar'),
    NSRemindersUsageDescription: purpose('memo'),
  }
}
