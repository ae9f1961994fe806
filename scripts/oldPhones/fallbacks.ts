// Features that may be used although the minimum engines lack them, and why. The keys are the names that the check prints; a style property
// without a value covers all of its values.
// To exempt a single line that has its own fallback, put a comment above it that begins with "Old phones:".

/** Features and their polyfill modules. A phone that lacks any of them loads all of them before the client starts. */
export const polyfills: Record<string, string> = {
  'Object.hasOwn': 'core-js/modules/es.object.has-own.js',
  'Array.prototype.at': 'core-js/modules/es.array.at.js',
  'String.prototype.at': 'core-js/modules/es.string.at-alternative.js',
  'Array.prototype.findLast': 'core-js/modules/es.array.find-last.js',
  'Array.prototype.findLastIndex': 'core-js/modules/es.array.find-last-index.js',
  'Array.prototype.toReversed': 'core-js/modules/es.array.to-reversed.js',
  'Array.prototype.toSorted': 'core-js/modules/es.array.to-sorted.js',
  'Array.prototype.toSpliced': 'core-js/modules/es.array.to-spliced.js',
  'Array.prototype.with': 'core-js/modules/es.array.with.js',
  'HTMLElement.prototype.inert': 'wicg-inert',
}

/** Declarations, and the fallback that the build adds for engines that lack them. */
export const styleFallbacks: Record<string, string> = {
  'overflow-wrap: anywhere': 'word-break: break-word',
  'contain: content': 'overflow: hidden; transform: translate(0)',
  'contain: paint': 'overflow: hidden; transform: translate(0)',
}

/** Features that old engines ignore, with what users see there. No control, text or sum may depend on them. */
export const ornaments: Record<string, string> = {
  '<img loading>': 'pictures load at once',
  'HTMLImageElement.prototype.loading': 'pictures load at once',
  'wheel event': 'phones have no wheel',
  'cursor': 'phones have no cursor',
  'resize': 'only ever "none", and phones have no handle',
  ':focus-visible': "the engine's own focus ring",
  '-webkit-touch-callout': 'only iPhones have the callout that it turns off',
  'text-wrap': 'lines break less evenly',
  'text-wrap-style': 'lines break less evenly',
  'text-align-last': 'short labels are not spaced out',
  'scrollbar-width': 'a scroll bar may show while scrolling',
  'overscroll-behavior': 'at its end, a list scrolls what lies around it',
  'overscroll-behavior-x': 'at its end, a list scrolls what lies around it',
  'overscroll-behavior-y': 'at its end, a list scrolls what lies around it',
  'contain: strict': 'layout takes longer',
  'content-visibility': 'drawing takes longer; what it hides needs `visibility: hidden` too',
  'contain-intrinsic-size': 'only used with content-visibility',
}

/** Features that bundled libraries contain but don't need on an old phone. The client's own code may not use these. */
export const unreachedInLibraries: Record<string, string> = {
  'trustedTypes': 'Vue and DOMPurify test for it',
  'TrustedTypePolicyFactory.prototype.createPolicy': 'Vue and DOMPurify test for it',
  'cancel event': "the camera plugin's version for browsers",
  'BroadcastChannel': "the in-app browser plugin's version for browsers",
  'SerialPort.prototype.getInfo': "mistaken by its name: it is the app plugin's `getInfo`",
  '::selection': 'Leaflet, for a mouse',
  'print-color-adjust': 'Leaflet, for print',
  'mix-blend-mode: plus-lighter': 'Leaflet hides seams between tiles with it',
}
