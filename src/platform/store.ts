// Two stores of the phone that outlive the app's runs. What is kept is JSON text; one that can't be read counts as absent.

function area(prefix: string) {
  const read = (key: string): any => {
    try {
      return JSON.parse(localStorage.getItem(prefix + key) ?? 'null') ?? undefined
    } catch {
      return undefined
    }
  }
  const write = (key: string, value: unknown) => {
    try {
      localStorage.setItem(prefix + key, JSON.stringify(value))
    } catch (error) {
      console.warn('not stored', key, error)
    }
  }
  return {
    /** The value under `key`, or a member of the object under it. */
    getItem: (key: string, field?: string) => (field ? read(key)?.[field] : read(key)),
    /** Replaces the value under `key`, or a member of the object under it. */
    setItem: (key: string, field: string | undefined, value: unknown) =>
      write(key, field ? { ...read(key), [field]: value } : value),
    removeItem: (key: string) => localStorage.removeItem(prefix + key),
    clear() {
      for (const key of Object.keys(localStorage)) if (key.startsWith(prefix)) localStorage.removeItem(key)
    },
  }
}

/** Emptied when the user signs out. */
export const baseStorage = area('store.')

/** What belongs to the phone and not to the user: signing out leaves it alone. */
export const flagStorage = area('flag.')
