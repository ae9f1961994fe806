import { copyFileSync, readdirSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { minimums } from '../oldPhones/minimums'
import { edit, xml } from './edit'
import type { OperatorSettings } from './settings'

const location = '用于推荐附近的商家和服务，并快速填写收货地址'

/** The texts that iOS shows in its permission prompts. */
const reasons = {
  NSCameraUsageDescription: '用于拍摄照片和视频、扫描二维码和条形码',
  NSMicrophoneUsageDescription: '用于拍摄视频时录制声音',
  NSPhotoLibraryUsageDescription: '用于选择相册中的照片和视频，例如更换头像、上传凭证和发表评价',
  NSPhotoLibraryAddUsageDescription: '用于将海报、图片和视频保存到您的相册',
  NSLocationWhenInUseUsageDescription: location,
  // Never requested, but the App Store requires it of any app that links the location library.
  NSLocationAlwaysAndWhenInUseUsageDescription: location,
}

/** iOS only lets an app query the schemes that it declares. That also applies to the web pages that it shows. */
const outsideSchemes = [
  'weixin', 'weixinULAPI', 'weixinURLParamsAPI', 'alipay', 'alipays', 'taobao', 'tbopen', 'openapp.jdmobile', 'pinduoduo', 'vipshop',
  'suning', 'imeituan', 'eleme',
]

const textList = (texts: string[]) => `<array>${texts.map(text => `<string>${xml(text)}</string>`).join('')}</array>`

const scheme = (name: string, address: string) => `<dict>
			<key>CFBundleTypeRole</key><string>Editor</string>
			<key>CFBundleURLName</key><string>${name}</string>
			<key>CFBundleURLSchemes</key>${textList([address])}
		</dict>`

const propertyList = (content: string) => `<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE plist PUBLIC "-//Apple//DTD PLIST 1.0//EN" "http://www.apple.com/DTDs/PropertyList-1.0.dtd">
<plist version="1.0">
<dict>
${content}
</dict>
</plist>
`

const entitlements = (universalLink: string) => propertyList(`	<key>com.apple.developer.applesignin</key>
	${textList(['Default'])}
	<key>com.apple.developer.associated-domains</key>
	${textList([`applinks:${new URL(universalLink).host}`])}`)

/** The privacy manifest that the App Store requires: the client stores its own values and reads its own files' timestamps. */
const privacy = propertyList(`	<key>NSPrivacyAccessedAPITypes</key>
	<array>${[['UserDefaults', 'CA92.1'], ['FileTimestamp', 'C617.1']].map(([kind, reason]) => `
		<dict>
			<key>NSPrivacyAccessedAPIType</key><string>NSPrivacyAccessedAPICategory${kind}</string>
			<key>NSPrivacyAccessedAPITypeReasons</key>${textList([reason!])}
		</dict>`).join('')}
	</array>`)

/** The icon, centred on a white screen. */
const launchScreen = `<?xml version="1.0" encoding="UTF-8"?>
<document type="com.apple.InterfaceBuilder3.CocoaTouch.Storyboard.XIB" version="3.0" toolsVersion="17132" targetRuntime="iOS.CocoaTouch" propertyAccessControl="none" useAutolayout="YES" launchScreen="YES" useTraitCollections="YES" useSafeAreas="YES" colorMatched="YES" initialViewController="01J-lp-oVM">
    <device id="retina4_7" orientation="portrait" appearance="light"/>
    <dependencies>
        <deployment identifier="iOS"/>
        <plugIn identifier="com.apple.InterfaceBuilder.IBCocoaTouchPlugin" version="17105"/>
    </dependencies>
    <scenes>
        <scene sceneID="EHf-IW-A2E">
            <objects>
                <viewController id="01J-lp-oVM" sceneMemberID="viewController">
                    <view key="view" contentMode="scaleToFill" id="Lau-nc-001">
                        <rect key="frame" x="0.0" y="0.0" width="375" height="667"/>
                        <autoresizingMask key="autoresizingMask" widthSizable="YES" heightSizable="YES"/>
                        <subviews>
                            <imageView contentMode="scaleAspectFit" image="Splash" translatesAutoresizingMaskIntoConstraints="NO" id="Lau-nc-002">
                                <rect key="frame" x="137.5" y="283.5" width="100" height="100"/>
                                <constraints>
                                    <constraint firstAttribute="width" constant="100" id="Lau-nc-003"/>
                                    <constraint firstAttribute="height" constant="100" id="Lau-nc-004"/>
                                </constraints>
                            </imageView>
                        </subviews>
                        <color key="backgroundColor" white="1" alpha="1" colorSpace="custom" customColorSpace="genericGamma22GrayColorSpace"/>
                        <constraints>
                            <constraint firstItem="Lau-nc-002" firstAttribute="centerX" secondItem="Lau-nc-001" secondAttribute="centerX" id="Lau-nc-005"/>
                            <constraint firstItem="Lau-nc-002" firstAttribute="centerY" secondItem="Lau-nc-001" secondAttribute="centerY" id="Lau-nc-006"/>
                        </constraints>
                    </view>
                </viewController>
                <placeholder placeholderIdentifier="IBFirstResponder" id="iYj-Kq-Ea1" userLabel="First Responder" sceneMemberID="firstResponder"/>
            </objects>
        </scene>
    </scenes>
    <resources>
        <image name="Splash" width="1024" height="1024"/>
    </resources>
</document>
`

/** WeChat's SDK is a static library: the linker must load its categories, and the system libraries that it uses. */
const linkerFlags = '$(inherited) -ObjC -lc++ -lz -lsqlite3 -framework CoreGraphics -framework Security -framework WebKit'

const own = fileURLToPath(new URL('./ios', import.meta.url))
const swiftFiles = readdirSync(own)

/** The edits that add a file to the project and its app, next to a file of the same kind. */
function addedToTarget(name: string, index: number): [from: string, to: string][] {
  const [kind, phase, neighbour] = name.endsWith('.swift')
    ? ['sourcecode.swift', 'Sources', '504EC3081FED79650016851F /* AppDelegate.swift in Sources */,\n']
    : ['text.xml', 'Resources', '50379B232058CBB4000EE86E /* capacitor.config.json in Resources */,\n']
  const [file, use] = ['F', 'B'].map(letter => `C11E47${letter}${index}`.padEnd(24, '0'))
  const sectionEnd = (section: string, line: string): [string, string] =>
    [`/* End ${section} section */`, `\t\t${line}\n/* End ${section} section */`]
  const after = (line: string, added: string): [string, string] => [line, `${line}\t\t\t\t${added},\n`]
  return [
    sectionEnd('PBXBuildFile', `${use} /* ${name} in ${phase} */ = {isa = PBXBuildFile; fileRef = ${file} /* ${name} */; };`),
    sectionEnd('PBXFileReference',
      `${file} /* ${name} */ = {isa = PBXFileReference; lastKnownFileType = ${kind}; path = ${name}; sourceTree = "<group>"; };`),
    after('504EC3071FED79650016851F /* AppDelegate.swift */,\n', `${file} /* ${name} */`),
    after(neighbour!, `${use} /* ${name} in ${phase} */`),
  ]
}

export function finishIos(project: string, settings: OperatorSettings) {
  const { packageId, versionName, versionCode, weChat, appleTeamId, icon } = settings
  const app = join(project, 'App/App')

  edit(join(project, 'App/App.xcodeproj/project.pbxproj'),
    [/MARKETING_VERSION = 1\.0;/g, `MARKETING_VERSION = ${versionName};`],
    [/CURRENT_PROJECT_VERSION = 1;/g, `CURRENT_PROJECT_VERSION = ${versionCode};`],
    [/IPHONEOS_DEPLOYMENT_TARGET = 15\.0;/g, `IPHONEOS_DEPLOYMENT_TARGET = ${minimums.ios};`],
    [/TARGETED_DEVICE_FAMILY = "1,2";/g, 'TARGETED_DEVICE_FAMILY = 1;'],
    [/CODE_SIGN_STYLE = Automatic;/g,
      `CODE_SIGN_ENTITLEMENTS = App/App.entitlements;\n\t\t\t\tCODE_SIGN_STYLE = Automatic;\n\t\t\t\tDEVELOPMENT_TEAM = "${appleTeamId}";\n`
      + `\t\t\t\tOTHER_LDFLAGS = "${linkerFlags}";`],
    ...[...swiftFiles, 'PrivacyInfo.xcprivacy'].flatMap(addedToTarget))

  edit(join(app, 'Info.plist'),
    ['<string>en</string>', '<string>zh_CN</string>'],
    // SceneDelegate creates the window. A storyboard would start the client a second time behind it.
    [/\s*<key>UISceneStoryboardFile<\/key>\s*<string>Main<\/string>/, ''],
    [/\s*<key>UIMainStoryboardFile<\/key>\s*<string>Main<\/string>/, ''],
    [/(?<=CFBundleDisplayName<\/key>\s*)<string>.*<\/string>/, `<string>${xml(settings.name)}</string>`],
    [/<key>UISupportedInterfaceOrientations<\/key>\s*<array>[^]*?<\/array>/,
      `<key>UISupportedInterfaceOrientations</key>\n\t${textList(['UIInterfaceOrientationPortrait'])}`],
    [/\t<key>UISupportedInterfaceOrientations~ipad<\/key>\s*<array>[^]*?<\/array>\n/, ''],
    ['</dict>\n</plist>', `	<key>UIUserInterfaceStyle</key>
	<string>Light</string>
	<!-- Operators link to web pages that don't support https yet. -->
	<key>NSAppTransportSecurity</key>
	<dict><key>NSAllowsArbitraryLoadsInWebContent</key><true/></dict>
	<key>CFBundleURLTypes</key>
	<array>
		${scheme('weixin', weChat.appId)}
		${scheme('app', packageId)}
	</array>
	<key>LSApplicationQueriesSchemes</key>
	${textList(outsideSchemes)}
${Object.entries(reasons).map(([key, text]) => `	<key>${key}</key>\n	<string>${text}</string>\n`).join('')}</dict>\n</plist>`])

  for (const file of swiftFiles) copyFileSync(join(own, file), join(app, file))
  edit(join(app, 'SceneDelegate.swift'),
    ['CAPBridgeViewController()', 'ClientViewController()'],
    // The WeChat plugin waits for this notification, which nothing else posts.
    ['        SceneDelegateProxy.shared.scene(scene, continue: userActivity)', `        NotificationCenter.default.post(
            name: Notification.Name("capacitorContinueUserActivity"), object: ["userActivity": userActivity])
        SceneDelegateProxy.shared.scene(scene, continue: userActivity)`])

  writeFileSync(join(app, 'App.entitlements'), entitlements(weChat.universalLink))
  writeFileSync(join(app, 'PrivacyInfo.xcprivacy'), privacy)
  writeFileSync(join(app, 'Base.lproj/LaunchScreen.storyboard'), launchScreen)

  const pictures = join(app, 'Assets.xcassets')
  copyFileSync(icon, join(pictures, 'AppIcon.appiconset/AppIcon-512@2x.png'))
  const launch = join(pictures, 'Splash.imageset')
  for (const file of readdirSync(launch)) rmSync(join(launch, file))
  copyFileSync(icon, join(launch, 'icon.png'))
  writeFileSync(join(launch, 'Contents.json'),
    JSON.stringify({ images: [{ idiom: 'universal', filename: 'icon.png' }], info: { version: 1, author: 'xcode' } }, null, 2))
}
