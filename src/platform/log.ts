/** The debug log, for whoever looks into a phone. It never gets a password. */
export const log = (text: string) => console.debug(text)
