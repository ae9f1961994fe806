import { withPlugin } from './native'
import { simulated } from './simulated'
import simulator from './simulator/signIn'
import { isCancelled, withWeChat } from './weChat'

export interface AppleIdentity {
  fullName: { familyName: string; givenName: string }
  identityToken: string
}

export interface SignIn {
  /** An authorisation code, or an error code: -2 if the user cancelled. */
  weChat(): Promise<{ code: string } | { errCode: number }>
  /** Null if the user cancelled or the phone doesn't support it. */
  apple(): Promise<AppleIdentity | null>
}

/** The package's own iOS plugin. It rejects if the user cancels. */
export interface AppleSignInPlugin {
  authorize(): Promise<AppleIdentity>
}

export const signIn: SignIn = __PHONE__
  ? {
      weChat: async () => await withWeChat<{ code: string } | { errCode: number }>(plugin =>
        plugin.auth({ scope: 'snsapi_userinfo' }).then(
          ({ code }) => ({ code }),
          error => ({ errCode: isCancelled(error) ? -2 : -1 }),
        )) ?? { errCode: -1 },
      apple: () => withPlugin<AppleSignInPlugin, AppleIdentity>('AppleSignIn', plugin => plugin.authorize()),
    }
  : simulated<SignIn>('signIn', simulator)
