/*
 * Drives `usePagedList` through loads that overlap, fail or are overtaken by changes. `slowList`
 * collects the requests and lets a test answer them one by one, in the order it wants; the growing
 * lists use services that answer by themselves. The main rule is that a late reply may neither
 * undo a newer change nor replace a later choice of page.
 */
import { expect, test } from 'vitest'
import { recordReader } from '@/api/read'
import { emit } from '@/platform/events'
import { currentRow } from '@/utils/list/flip'
import { usePagedList } from '@/utils/list/paged-list'
import { onPage } from '../page'

interface Row {
  id: number
  note: string
}

/** A list of 45 rows on a service that answers when it is told to. */
function slowList() {
  // A test edits these notes to change what the service holds. The list learns of it through its
  // next request.
  const notes = Array.from({ length: 45 }, () => 'old')
  const asked: { page: number; limit: number; answer: (code?: number) => Promise<void> }[] = []
  const request = (page: number, limit: number) =>
    new Promise<{ code: number; msg: string; data: { total: number; list: Row[] } }>(resolve => {
      // The rows are copied when the request is made, not when it is answered, so a late answer
      // carries the state of the moment it was asked for.
      const list = notes.map((note, place) => ({ id: place + 1, note })).slice((page - 1) * limit, page * limit)
      asked.push({
        page,
        limit,
        async answer(code = 0) {
          resolve({ code, msg: '', data: { total: notes.length, list } })
          // The timer gives the list time to handle the reply before the test goes on.
          await new Promise(done => setTimeout(done))
        },
      })
    })
  const { result: list } = onPage(() => usePagedList<Row>(request))
  return { list, notes, asked }
}

test('a change shows, although its row was loaded anew or is just being loaded', async () => {
  const { list, notes, asked } = slowList()
  void list.loadList()
  await asked[0]?.answer()
  const [tapped] = list.list
  if (!tapped) throw new Error('No rows')

  void list.loadList()
  // `tapped` now belongs to a list that has been replaced. The change below must still reach the
  // present row, so the row can't be found by object identity.
  await asked[1]?.answer()
  notes[0] = 'new'
  list.change(tapped, { note: 'new' })
  expect(list.list[0]?.note).toBe('new')

  // This load was answered before the next change: it must not bring the old note back.
  void list.loadList()
  // The load above has already copied the note as `new`. Changing the row now makes its reply out
  // of date, and a further load brings the right state.
  notes[0] = 'newest'
  list.change(tapped, { note: 'newest' })
  await asked[2]?.answer()
  expect(list.list[0]?.note).toBe('newest')
  await asked[3]?.answer()
  expect(list.list[0]?.note).toBe('newest')
  expect(list.loading).toBe(false)
})

test("a choice made during a load is kept, and a page that can't be had is asked for again", async () => {
  const { list, asked } = slowList()
  void list.loadList()
  void list.changePagesize(20)
  void list.loadList(1)
  // The last of three overlapping loads is answered alone. It has to carry the page size chosen in
  // between: 45 rows at 20 each make 3 pages.
  await asked[2]?.answer()
  expect(list).toMatchObject({ limit: 20, totalPages: 3 })

  void list.loadList(3)
  // The failed page 3 is not taken over as the shown one, but it is remembered: the next load
  // without a number asks for it again and gets the last 5 rows.
  await asked[3]?.answer(1)
  expect(list).toMatchObject({ page: 1, failure: '获取失败' })
  void list.loadList()
  await asked[4]?.answer()
  expect(list).toMatchObject({ page: 3, failure: '' })
  expect(list.list).toHaveLength(5)
})

test("a row's present state comes from the page that is shown, however often that is loaded anew", async () => {
  const { list, asked } = slowList()
  void list.loadList()
  await asked[0]?.answer()
  const [tapped] = list.list
  if (!tapped) throw new Error('No rows')
  void list.loadList(2)
  // Page 2 fails, so page 1 is still shown, and that is where the present row has to be looked
  // for.
  await asked[1]?.answer(1)

  const row = currentRow(list, tapped)
  // The change falls into the load that `currentRow` waits for, so page 1 is loaded once more
  // before the row is known.
  list.change(tapped, { note: 'new' })
  await asked[2]?.answer()
  await asked[3]?.answer()
  expect(asked.map(({ page }) => page)).toEqual([1, 2, 1, 1])
  expect(await row).toMatchObject({ id: tapped.id })
})

// After the first page, 5 and 4, a new row 6 shifts the rest by one. Page 2 then holds 4 and 3, of
// which only 3 is new, and page 3 holds 2 and 1. Row 6 shows after a full reload.
test('a growing list shows no row twice, and asks again for a page that failed', async () => {
  let ids = [5, 4, 3, 2, 1]
  let reachable = true
  const pages: number[] = []
  const { result: list, page } = onPage(() =>
    usePagedList(
      async (page, limit) => {
        pages.push(page)
        if (!reachable) throw new Error('offline')
        return {
          code: 0,
          msg: '',
          data: {
            has_more: page * limit < ids.length,
            list: [null, ...ids.slice((page - 1) * limit, page * limit).map(id => ({ id: String(id) }))],
          },
        }
      },
      { limit: 2, grow: 'scroll', read: recordReader({ id: 0 }) },
    ),
  )
  await list.loadList()
  ids = [6, ...ids]
  reachable = false
  await list.loadMore()
  expect(list).toMatchObject({ adding: true, failure: '网络请求失败', hasMore: true })
  reachable = true
  // The first call repeats the failed page 2 and the second gets page 3. The third asks for
  // nothing, because the service has no more.
  for (let times = 0; times < 3; times++) await Promise.all(page.call('reachBottom'))
  expect(pages).toEqual([1, 2, 2, 3])
  expect(list.list.map(row => row.id)).toEqual([5, 4, 3, 2, 1])
  await list.loadList()
  expect(list.list.map(row => row.id)).toEqual([6, 5])
})

// `has_more` counts down from 2 to 0 here, and any number above 0 means yes. An empty page 2 still
// lets the list go on, whereas an empty first page ends it whatever the service says.
test('a growing list goes on after an empty page, but not from an empty list', async () => {
  const pages = [[{ id: 1 }], [], [{ id: 2 }]]
  const { result: list } = onPage(() =>
    usePagedList(
      async page => ({ code: 0, msg: '', data: { has_more: pages.length - page, list: pages[page - 1] ?? [] } }),
      { grow: 'tap', read: recordReader({ id: 0 }) },
    ),
  )
  await list.loadList()
  await list.loadMore()
  expect(list).toMatchObject({ page: 2, hasMore: true })
  await list.loadMore()
  expect(list.list).toHaveLength(2)
  expect(list.hasMore).toBe(false)
  pages[0] = []
  await list.loadList()
  expect(list.hasMore).toBe(false)
})

test('a refresh shows newer rows on the same page without looking busy, and undoes no change', async () => {
  const { list, notes, asked } = slowList()
  void list.loadList(2)
  await asked[0]?.answer()
  notes.fill('newer')
  emit('figures-outdated')
  // The old rows stay and `loading` is false although the refresh is under way.
  expect(list).toMatchObject({ page: 2, loading: false, list: { length: 10 } })
  const [tapped] = list.list
  if (!tapped) throw new Error('No rows')
  // Index 10 is the first row of page 2. The refresh already holds `newer` for it, so a third
  // request is needed to bring the change along.
  notes[10] = 'changed'
  list.change(tapped, { note: 'changed' })
  await asked[1]?.answer()
  await asked[2]?.answer()
  expect(asked.map(({ page }) => page)).toEqual([2, 2, 2])
  expect(list.list.map(({ note }) => note)).toEqual(['changed', ...Array.from({ length: 9 }, () => 'newer')])
})

test('what may have changed reloads a list that was empty, but none that was never loaded', async () => {
  const { list, notes, asked } = slowList()
  // Empties the service and keeps one row for later.
  const [first] = notes.splice(0)
  emit('figures-outdated')
  expect(asked).toHaveLength(0)
  void list.loadList()
  await asked[0]?.answer()
  // An empty list that was loaded once counts as shown, so it does follow the event.
  notes.push(first!)
  emit('figures-outdated')
  await asked[1]?.answer()
  expect(list.list).toHaveLength(1)
})

test('a refresh that fails keeps the rows, and says that they may be old', async () => {
  const { list, asked } = slowList()
  void list.loadList(2)
  await asked[0]?.answer()
  void list.refresh()
  await asked[1]?.answer(1)
  // Unlike a failed load of another page, this concerns the page already shown, so the message is
  // all that changes.
  expect(list).toMatchObject({ page: 2, failure: '获取失败', loading: false, list: { length: 10 } })
})

// The service claims that page 2 is the last, but its total of 6 exceeds the 4 rows held, so the
// total decides.
test('a refreshed list still has more when its last page denies it but the total does not', async () => {
  const { result: list } = onPage(() =>
    usePagedList(
      async page => ({
        code: 0,
        msg: '',
        data: { total: 6, has_more: page < 2, list: [{ id: page * 2 }, { id: page * 2 + 1 }] },
      }),
      { limit: 2, grow: 'tap', read: recordReader({ id: 0 }) },
    ),
  )
  await list.loadList()
  await list.loadMore()
  await list.refresh()
  expect(list).toMatchObject({ list: { length: 4 }, hasMore: true })
})
