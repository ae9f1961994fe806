import { appendFileSync, cpSync, readdirSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { root } from '../setup.mjs'
import { edit } from './edit'

const own = fileURLToPath(new URL('./android/webPage', import.meta.url))

/**
 * The in-app browser plugin gives every site the user's location, and lets links start any activity of the app. So the project builds a
 * patched copy that asks first and opens only browsable activities.
 */
export function layOutWebPage(project: string) {
  const copy = join(project, 'web-page')
  const code = join(copy, 'src/main/java/ee/forgr/capacitor_inappbrowser')
  cpSync(join(root, 'node_modules/@capgo/inappbrowser/android'), copy, { recursive: true })
  for (const file of readdirSync(own)) cpSync(join(own, file), join(code, file))

  edit(join(code, 'WebViewDialog.java'),
    ['    private final Context _context;\n', '    private final Context _context;\n    private final PlaceQuestion placeQuestion;\n'],
    ['        this._context = context;\n', '        this._context = context;\n        this.placeQuestion = new PlaceQuestion(context);\n'],
    [/\/\/ Grant geolocation permission automatically[^}]*callback\.invoke\(origin, true, false\);\n *}/, `placeQuestion.ask(origin, callback);
                }

                @Override
                public void onGeolocationPermissionsHidePrompt() {
                    placeQuestion.withdraw();
                }`],
    ['    public void dismiss() {\n', '    public void dismiss() {\n        placeQuestion.withdraw();\n'],
    [/Intent intent;\n *if \(url\.startsWith\("intent:\/\/"\)\)[^]*?startActivity\(intent\);/, 'OutsideLink.open(context, url);'],
    // An app may also refuse the intent, and that must not crash the client.
    ['catch (ActivityNotFoundException | URISyntaxException e)', 'catch (RuntimeException | URISyntaxException e)'])

  appendFileSync(join(project, 'settings.gradle'), `
project(':capgo-inappbrowser').projectDir = new File('./web-page')
`)
}
