// Records by the page: the first replaces what is shown, later ones are appended. Only the user asks for a further page.
import { computed, shallowReactive } from 'vue'
import type { Row } from '../document/definition'
import { turns } from '../service/newest'
import { refuses, sayRefusal } from '../service/request'
import type { ServerAnswer } from '../service/request'

export function usePaging(ask: (page: number, waiting: boolean) => Promise<ServerAnswer | undefined>) {
  const state = shallowReactive({
    /** Page by page, so that a further one leaves the earlier ones alone. */
    pages: [] as Row[][],
    /** How many pages there are, as the last answer has it. */
    pageCount: 1,
    /** The last answer counted no records at all. */
    none: false,
    /** The last answer, for what else it tells. */
    answer: undefined as Row | undefined,
    loading: false,
    failed: false,
  })
  const begin = turns()
  let asked = 1

  async function load(page: number, waiting: boolean) {
    const isNewest = begin()
    asked = page
    state.loading = true
    const answer = await ask(page, waiting)
    if (!isNewest()) return
    state.loading = false
    const { rows, total, pageCount } = answer ?? {}
    const came = !!rows?.length
    const none = String(total) === '0'
    // What is refused, or counted and left out, may be there a moment later. That there is nothing only a first page can say.
    const isRefused = !answer || (refuses(answer) && !(none && page === 1))
    const isCounted = Number(total) > 0 && page <= Number(pageCount ?? page)
    state.failed = !came && (isRefused || isCounted)
    sayRefusal(answer, came)
    if (!answer || state.failed) {
      // Under another tab or filter the rows before would pass for its own.
      if (page === 1 && waiting) Object.assign(state, { pages: [], none: false })
      return
    }
    state.pageCount = Number(pageCount) || 0
    state.pages = [...(page > 1 ? state.pages : []), rows ?? []]
    state.none = none
    state.answer = answer
  }

  return {
    state,
    rows: computed(() => state.pages.flat()),
    /** Starts again with the first page. */
    first: (waiting = true) => load(1, waiting),
    /** The next page, or once more the one that did not arrive. */
    async next() {
      const page = state.failed ? asked : state.pages.length + 1
      if (!state.loading && (state.failed || page <= state.pageCount)) await load(page, false)
    },
  }
}
export type Paging = ReturnType<typeof usePaging>
