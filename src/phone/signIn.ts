import { build } from '@/config'
import { simulated } from './simulated'
import { isCancelled, withWeChat } from './weChat'

export interface AppleIdentity {
  fullName: { familyName: string; givenName: string }
  identityToken: string
}

export interface SignIn {
  /** An authorisation code, or why there is none: -2 when the person cancelled. */
  weChat(): Promise<{ code: string } | { errCode: number }>
  /** Null when the person cancelled or the phone has no such sign-in. */
  apple(): Promise<AppleIdentity | null>
}

export const signIn: SignIn = __PHONE__
  ? {
      weChat: async () => await withWeChat<{ code: string } | { errCode: number }>(plugin =>
        plugin.auth({ scope: 'snsapi_userinfo' }).then(
          ({ code }) => ({ code }),
          error => ({ errCode: isCancelled(error) ? -2 : -1 }),
        )) ?? { errCode: -1 },
      async apple() {
        const { SignInWithApple } = await import('@capacitor-community/apple-sign-in')
        try {
          const { response } = await SignInWithApple.authorize({ clientId: build.appid, redirectURI: '', scopes: 'name' })
          return {
            fullName: { familyName: response.familyName ?? '', givenName: response.givenName ?? '' },
            identityToken: response.identityToken,
          }
        } catch {
          return null
        }
      },
    }
  : simulated<SignIn>('signIn', () => import('./simulator/signIn'))
