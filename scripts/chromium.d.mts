/**
 * Types `chromium.mjs` for TypeScript; undefined means that no browser was found.
 */
export function chromium(): Promise<string | undefined>
