/** Lets only the answer to the newest question through; an overtaken one arrives as nothing. */
export function newest() {
  let turn = 0
  return async <T>(question: Promise<T>): Promise<T | undefined> => {
    const mine = ++turn
    const answer = await question
    return mine === turn ? answer : undefined
  }
}
