/** The version of the resource package that this build is; `npm run package` sets another. */
export const version = Number(import.meta.env.VITE_VERSION ?? 100)
