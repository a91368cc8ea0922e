// `config.json` stands beside the app, so that whoever hosts it points it at their own services.

export interface Config {
  /** The directory service's address; empty in the file means the app's own origin. */
  directory: string
  /** The public key that resource packages must be signed for; without one, none is installed. */
  packageKey: string
}

/** Read anew each time. Who can't read it gets nothing, and must not guess whom to tell a password. */
export async function config(): Promise<Config | undefined> {
  try {
    const answer = await fetch('config.json', { cache: 'no-cache', signal: AbortSignal.timeout(30_000) })
    const { directory, packageKey = '' } = await answer.json()
    return { directory: directory.replace(/\/$/, '') || location.origin, packageKey }
  } catch (error) {
    console.warn('config.json', error)
    return undefined
  }
}
