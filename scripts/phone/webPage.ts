import { appendFileSync, cpSync, readdirSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { root } from '../setup.mjs'
import { edit } from './edit'

/*
 * The in-app browser plugin gives every site the user's location, and on Android also the camera, the microphone and the app's own
 * activities. So both projects build a patched copy that asks first and opens only browsable activities.
 */
const plugin = join(root, 'node_modules/@capgo/inappbrowser')
const own = fileURLToPath(new URL('./android/webPage', import.meta.url))

export function layOutAndroidWebPage(project: string) {
  const copy = join(project, 'web-page')
  const code = join(copy, 'src/main/java/ee/forgr/capacitor_inappbrowser')
  cpSync(join(plugin, 'android'), copy, { recursive: true })
  for (const file of readdirSync(own)) cpSync(join(own, file), join(code, file))

  edit(join(code, 'WebViewDialog.java'),
    ['    private final Context _context;\n', '    private final Context _context;\n    private final SiteQuestion siteQuestion;\n'],
    ['        this._context = context;\n', '        this._context = context;\n        this.siteQuestion = new SiteQuestion(context);\n'],
    [/\/\/ Grant geolocation permission automatically[^}]*callback\.invoke\(origin, true, false\);\n *}/, `siteQuestion.askForPlace(origin, callback);
                }

                @Override
                public void onGeolocationPermissionsHidePrompt() {
                    siteQuestion.withdrawPlace();
                }`],
    ['public void onPermissionRequest(final PermissionRequest request) {', `public void onPermissionRequest(PermissionRequest request) {
                    siteQuestion.askForCapture(request, () -> allowCapture(request));
                }

                private void allowCapture(final PermissionRequest request) {`],
    // The plugin tells the user in English when a site no longer asks.
    [/Toast\.makeText\([^)]*"Permission Denied"[^)]*\)\.show\(\);/, 'siteQuestion.withdrawCapture();'],
    ['    public void dismiss() {\n', `    public void dismiss() {
        siteQuestion.withdrawPlace();
        siteQuestion.withdrawCapture();
`],
    [/Intent intent;\n *if \(url\.startsWith\("intent:"\)\)[^]*?startActivity\(intent\);/, 'OutsideLink.open(context, url);'],
    // An app may also refuse the intent, and that must not crash the client.
    [/catch \(ActivityNotFoundException e\)(?= \{\s*Log\.w\("InAppBrowser", "No handler for external URL)/, 'catch (RuntimeException e)'])

  appendFileSync(join(project, 'settings.gradle'), `
project(':capgo-inappbrowser').projectDir = new File('./web-page')
`)
}

/** Call it after each `capacitor sync`, which writes the list of Swift packages anew. */
export function layOutIosWebPage(project: string) {
  const copy = join(project, 'App/WebPage')
  for (const part of ['Package.swift', 'ios/Sources']) cpSync(join(plugin, part), join(copy, part), { recursive: true })

  // The published plugin lacks the folder of its tests, and Xcode refuses a package that names a missing folder.
  edit(join(copy, 'Package.swift'), [/,\s*\.testTarget\([^]*?path: "[^"]*"\)/, ''])
  edit(join(copy, 'ios/Sources/InAppBrowserPlugin/WKWebViewController.swift'),
    [/\/\/ Grant geolocation permission automatically[^}]*decisionHandler\(\.grant\)/, 'decisionHandler(.prompt)'],
    [/title: "OK"/g, 'title: "确定"'],
    [/title: "Cancel"/g, 'title: "取消"'])
  edit(join(project, 'App/CapApp-SPM/Package.swift'), [/(?<=name: "CapgoInappbrowser", path: ")[^"]*/, '../WebPage'])
}
