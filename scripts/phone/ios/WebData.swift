import Capacitor
import WebKit

/// What web pages have stored on the phone. The client itself stores nothing in the web view.
@objc(WebData)
class WebData: CAPPlugin, CAPBridgedPlugin {
    let identifier = "WebData"
    let jsName = "WebData"
    let pluginMethods: [CAPPluginMethod] = [
        CAPPluginMethod(name: "clear", returnType: CAPPluginReturnPromise)
    ]

    @objc func clear(_ call: CAPPluginCall) {
        DispatchQueue.main.async {
            let types = WKWebsiteDataStore.allWebsiteDataTypes()
            WKWebsiteDataStore.default().removeData(ofTypes: types, modifiedSince: .distantPast) {
                call.resolve()
            }
        }
    }
}
