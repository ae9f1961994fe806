import { copyFileSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { root } from '../setup.mjs'
import { edit } from './edit'
import type { OperatorSettings } from './settings'
import { layOutAndroidWebPage } from './webPage'

/** Android only lets an app query the packages that its manifest declares. */
const outsideApps = [
  'com.tencent.mm', 'com.eg.android.AlipayGphone', 'com.taobao.taobao', 'com.jingdong.app.mall', 'com.xunmeng.pinduoduo',
  'com.achievo.vipshop', 'com.suning.mobile.ebuy', 'com.sankuai.meituan', 'me.ele', 'com.ss.android.ugc.aweme', 'com.smile.gifmaker',
]

const permissions = [
  'CAMERA', 'RECORD_AUDIO', 'MODIFY_AUDIO_SETTINGS', 'ACCESS_COARSE_LOCATION', 'ACCESS_FINE_LOCATION', 'REQUEST_INSTALL_PACKAGES',
]

const ownPlugins = ['OutsideApps.java', 'WebData.java']

/** WeChat calls back into activities with these names. */
const weChatActivities = ['WXEntryActivity', 'WXPayEntryActivity']

/** WeChat's SDK, in the version that the plugin takes. The plugin keeps it to itself, but the activities above implement its interface. */
function weChatSdk() {
  const file = join(root, 'node_modules/@capgo/capacitor-wechat/android/build.gradle')
  const line = /^ *implementation "com\.tencent\.mm\.opensdk:.*"$/m.exec(readFileSync(file, 'utf8'))
  if (!line) throw new Error(`${file} names no WeChat SDK`)
  return line[0]
}

const mainActivity = (packageId: string) => `package ${packageId};

import android.graphics.Color;
import android.os.Bundle;
import android.view.View;
import androidx.core.graphics.Insets;
import androidx.core.view.ViewCompat;
import androidx.core.view.WindowCompat;
import androidx.core.view.WindowInsetsCompat;
import client.phone.OutsideApps;
import client.phone.WebData;
import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {

    /** The client extends under the status bar, and ends above the navigation bar or the keyboard. */
    @Override
    protected void onCreate(Bundle savedInstanceState) {
        registerPlugin(OutsideApps.class);
        registerPlugin(WebData.class);
        super.onCreate(savedInstanceState);
        WindowCompat.setDecorFitsSystemWindows(getWindow(), false);
        View content = findViewById(android.R.id.content);
        content.setBackgroundColor(Color.WHITE);
        ViewCompat.setOnApplyWindowInsetsListener(content, (view, insets) -> {
            Insets bars = insets.getInsets(WindowInsetsCompat.Type.navigationBars() | WindowInsetsCompat.Type.ime());
            view.setPadding(bars.left, 0, bars.right, bars.bottom);
            // Zeros rather than CONSUMED, with which the web view would keep its former insets.
            return new WindowInsetsCompat.Builder(insets)
                .setInsets(WindowInsetsCompat.Type.systemBars() | WindowInsetsCompat.Type.displayCutout() | WindowInsetsCompat.Type.ime(), Insets.NONE)
                .build();
        });
    }

    /** The client waits for this before it reads the clipboard. */
    @Override
    public void onWindowFocusChanged(boolean hasFocus) {
        super.onWindowFocusChanged(hasFocus);
        if (hasFocus && getBridge() != null) getBridge().triggerWindowJSEvent("windowFocus");
    }
}
`

const weChatActivity = (packageId: string, name: string) => `package ${packageId}.wxapi;

import ee.forgr.plugin.capacitor_wechat.WechatResponseActivity;

public class ${name} extends WechatResponseActivity {}
`

const icon = `<?xml version="1.0" encoding="utf-8"?>
<adaptive-icon xmlns:android="http://schemas.android.com/apk/res/android">
    <background android:drawable="@android:color/white" />
    <!-- Launchers show only the inner two thirds of the icon. -->
    <foreground>
        <inset android:drawable="@drawable/app_icon" android:inset="16.7%" />
    </foreground>
</adaptive-icon>
`

const styles = `<?xml version="1.0" encoding="utf-8"?>
<resources xmlns:tools="http://schemas.android.com/tools">
    <style name="AppTheme" parent="Theme.AppCompat.Light.NoActionBar" />

    <style name="AppTheme.NoActionBar">
        <item name="android:background">@null</item>
        <item name="android:navigationBarColor">@android:color/white</item>
        <item name="android:windowLightNavigationBar" tools:targetApi="27">true</item>
    </style>

    <style name="AppTheme.NoActionBarLaunch" parent="Theme.SplashScreen">
        <item name="windowSplashScreenBackground">@android:color/white</item>
        <item name="windowSplashScreenAnimatedIcon">@mipmap/ic_launcher</item>
        <item name="postSplashScreenTheme">@style/AppTheme.NoActionBar</item>
    </style>
</resources>
`

export function finishAndroid(project: string, { packageId, versionName, versionCode, icon: picture }: OperatorSettings) {
  const main = join(project, 'app/src/main')
  const code = join(main, 'java', ...packageId.split('.'))
  const resources = join(main, 'res')

  edit(join(project, 'app/build.gradle'),
    ['versionCode 1', `versionCode ${versionCode}`],
    ['versionName "1.0"', `versionName "${versionName}"`],
    ["    implementation project(':capacitor-android')\n", `    implementation project(':capacitor-android')\n${weChatSdk()}\n`])
  // The WeChat plugin names JCenter. That is closed, and a build fails whenever its host doesn't answer.
  edit(join(project, 'build.gradle'), ['allprojects {\n    repositories {\n', `allprojects {
    repositories {
        all { ArtifactRepository repository ->
            if (repository instanceof MavenArtifactRepository && repository.url.host == 'jcenter.bintray.com') {
                remove repository
            }
        }
`])
  // The scanner requires Android 8.
  edit(join(project, 'variables.gradle'), ['minSdkVersion = 24', 'minSdkVersion = 26'])

  edit(join(main, 'AndroidManifest.xml'),
    ['<manifest ', '<manifest xmlns:tools="http://schemas.android.com/tools" '],
    // Operators link to web pages that don't support https yet. A library that sets these attributes otherwise would stop the build.
    ['android:allowBackup="true"', `android:allowBackup="false"
        android:usesCleartextTraffic="true"
        tools:replace="android:allowBackup,android:usesCleartextTraffic"`],
    // Older phones report the keyboard's height only to windows that resize for it.
    ['android:name=".MainActivity"', 'android:name=".MainActivity"\n            android:screenOrientation="portrait"\n'
      + '            android:windowSoftInputMode="adjustResize"'],
    ['    </application>\n', `${weChatActivities.map(name => `
        <activity
            android:name=".wxapi.${name}"
            android:exported="true"
            android:launchMode="singleTask"
            android:taskAffinity="${packageId}"
            android:theme="@android:style/Theme.Translucent.NoTitleBar" />
`).join('')}    </application>

    <queries>
${outsideApps.map(app => `        <package android:name="${app}" />\n`).join('')}    </queries>
`],
    ['</manifest>', `${permissions.map(name => `    <uses-permission android:name="android.permission.${name}" />\n`).join('')}
    <uses-feature android:name="android.hardware.camera" android:required="false" />
    <uses-feature android:name="android.hardware.microphone" android:required="false" />
    <uses-feature android:name="android.hardware.location.gps" android:required="false" />
</manifest>`])

  writeFileSync(join(code, 'MainActivity.java'), mainActivity(packageId))
  mkdirSync(join(main, 'java/client/phone'), { recursive: true })
  for (const name of ownPlugins) {
    copyFileSync(fileURLToPath(new URL(`./android/${name}`, import.meta.url)), join(main, 'java/client/phone', name))
  }
  mkdirSync(join(code, 'wxapi'))
  for (const name of weChatActivities) writeFileSync(join(code, 'wxapi', `${name}.java`), weChatActivity(packageId, name))

  // Removes the template's own pictures.
  for (const folder of readdirSync(resources)) {
    if (/^(drawable|mipmap)/.test(folder)) rmSync(join(resources, folder), { recursive: true })
  }
  mkdirSync(join(resources, 'drawable-nodpi'))
  copyFileSync(picture, join(resources, 'drawable-nodpi/app_icon.png'))
  mkdirSync(join(resources, 'mipmap-anydpi-v26'))
  for (const name of ['ic_launcher', 'ic_launcher_round']) writeFileSync(join(resources, `mipmap-anydpi-v26/${name}.xml`), icon)
  rmSync(join(resources, 'values/ic_launcher_background.xml'))
  writeFileSync(join(resources, 'values/styles.xml'), styles)

  layOutAndroidWebPage(project)
}
