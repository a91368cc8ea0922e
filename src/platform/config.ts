// `config.json` stands beside the app, so that whoever hosts it points it at their own services.

export interface Config {
  /** The directory service's address; empty means the app's own origin. */
  directory: string
  /** The public key that resource packages must be signed for; without one, none is installed. */
  packageKey: string
}

/** Read anew each time, so that a moment without a network leaves no wrong address behind. */
export const config = (): Promise<Config> =>
  fetch('config.json', { cache: 'no-cache' })
    .then(answer => answer.json())
    .catch(() => ({}))
    .then(({ directory = '', packageKey = '' }) => ({ directory: directory.replace(/\/$/, '') || location.origin, packageKey }))
