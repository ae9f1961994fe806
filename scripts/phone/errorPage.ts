import { minimums } from '../oldPhones/minimums'

/**
 * What Android shows instead of the client if the phone's web view is too old for it. The launch screen covers the page until it is closed.
 * Any web view must be able to run this.
 */
export const errorPage = `<!doctype html>
<html lang="zh-CN">
  <head>
    <meta charset="utf-8" />
    <meta name="viewport" content="width=device-width, initial-scale=1" />
    <title>无法打开应用</title>
    <style>
      body { margin: 0; padding: 30vh 32px 0; font: 16px/1.7 sans-serif; text-align: center; color: #333; background: #fff; }
      h1 { font-size: 20px; }
      p { margin: 0 0 16px; }
      a { color: #06c; }
      .update, .old .restart { display: none; }
      .old .update { display: block; }
    </style>
  </head>
  <body>
    <h1>无法打开应用</h1>
    <div class="restart">
      <p>应用没有正常启动。</p>
      <p><a href="/">重新打开</a></p>
    </div>
    <div class="update">
      <p>这部手机的系统组件“Android System WebView”版本过低。</p>
      <p>请在手机的应用商店中更新它，或升级手机系统，然后重新打开本应用。</p>
    </div>
    <script>
      var version = /Chrome\\/(\\d+)/.exec(navigator.userAgent)
      if (!version || version[1] < ${minimums.chromium}) document.body.className = 'old'
      if (window.androidBridge) {
        androidBridge.postMessage('{"callbackId":"1","pluginId":"SplashScreen","methodName":"hide","options":{}}')
      }
    </script>
  </body>
</html>
`
