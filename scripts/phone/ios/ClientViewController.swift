import Capacitor
import UIKit

/// Shows the client, and registers the app's own plugins. Capacitor registers only those of npm packages.
class ClientViewController: CAPBridgeViewController {
    override func capacitorDidLoad() {
        bridge?.registerPluginInstance(AppleSignIn())
        bridge?.registerPluginInstance(WebData())
        followKeyboard()
    }

    /// The client ends above the keyboard, as on Android. By itself the web view keeps its size and scrolls the client, which leaves the
    /// buttons of a dialog behind the keyboard.
    private func followKeyboard() {
        let center = NotificationCenter.default
        if let webView = webView {
            for name in [
                UIResponder.keyboardWillShowNotification, UIResponder.keyboardWillHideNotification,
                UIResponder.keyboardWillChangeFrameNotification, UIResponder.keyboardDidChangeFrameNotification
            ] {
                center.removeObserver(webView, name: name, object: nil)
            }
        }
        center.addObserver(
            self, selector: #selector(keyboardWillMove), name: UIResponder.keyboardWillChangeFrameNotification, object: nil)
    }

    @objc private func keyboardWillMove(_ notification: Notification) {
        guard let window = view.window,
              let keyboard = notification.userInfo?[UIResponder.keyboardFrameEndUserInfoKey] as? CGRect else { return }
        let top = window.convert(keyboard, from: window.screen.coordinateSpace).minY
        view.frame.size.height = min(window.bounds.height, top)
    }
}
