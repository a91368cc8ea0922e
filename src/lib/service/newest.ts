/** Numbers the questions about the same thing, so that each can tell, whenever it is answered, whether it is still the newest. */
export function turns() {
  const last = new Map<unknown, number>()
  return (about?: unknown) => {
    const mine = (last.get(about) ?? 0) + 1
    last.set(about, mine)
    return () => mine === last.get(about)
  }
}

/** Lets only the answer to the newest question through; an overtaken one arrives as nothing, as if it had got lost. */
export function newest() {
  const begin = turns()
  return async <T>(question: Promise<T>, about?: unknown): Promise<T | undefined> => {
    const isNewest = begin(about)
    const answer = await question
    return isNewest() ? answer : undefined
  }
}
