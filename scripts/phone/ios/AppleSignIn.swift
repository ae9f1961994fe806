import AuthenticationServices
import Capacitor
import UIKit

/// "Sign in with Apple".
@objc(AppleSignIn)
class AppleSignIn: CAPPlugin, CAPBridgedPlugin {
    let identifier = "AppleSignIn"
    let jsName = "AppleSignIn"
    let pluginMethods: [CAPPluginMethod] = [
        CAPPluginMethod(name: "authorize", returnType: CAPPluginReturnPromise)
    ]

    private var pending: CAPPluginCall?

    @objc func authorize(_ call: CAPPluginCall) {
        DispatchQueue.main.async {
            self.pending?.reject("A newer request has replaced this one")
            self.pending = call
            let request = ASAuthorizationAppleIDProvider().createRequest()
            request.requestedScopes = [.fullName]
            let controller = ASAuthorizationController(authorizationRequests: [request])
            controller.delegate = self
            controller.presentationContextProvider = self
            controller.performRequests()
        }
    }
}

extension AppleSignIn: ASAuthorizationControllerDelegate {
    func authorizationController(controller: ASAuthorizationController, didCompleteWithAuthorization authorization: ASAuthorization) {
        let identity = authorization.credential as? ASAuthorizationAppleIDCredential
        if let token = identity?.identityToken {
            // Apple only tells the name at the first sign-in.
            pending?.resolve([
                "identityToken": String(decoding: token, as: UTF8.self),
                "fullName": [
                    "familyName": identity?.fullName?.familyName ?? "",
                    "givenName": identity?.fullName?.givenName ?? ""
                ]
            ])
        } else {
            pending?.reject("Apple sent no identity token")
        }
        pending = nil
    }

    func authorizationController(controller: ASAuthorizationController, didCompleteWithError error: Error) {
        pending?.reject(error.localizedDescription)
        pending = nil
    }
}

extension AppleSignIn: ASAuthorizationControllerPresentationContextProviding {
    func presentationAnchor(for controller: ASAuthorizationController) -> ASPresentationAnchor {
        bridge?.viewController?.view.window ?? ASPresentationAnchor()
    }
}
