import Capacitor
import UIKit

/// Shows the client, and registers the app's own plugins. Capacitor registers only those of npm packages.
class ClientViewController: CAPBridgeViewController {
    override func capacitorDidLoad() {
        bridge?.registerPluginInstance(AppleSignIn())
    }
}
