/*
 * Mounts a page in which broken items come first and checks that the title after them still shows.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import DiyPage from './DiyPage.vue'
import type { LayoutItem } from './layout'

it('shows the rest of a page whose blocks have unknown kinds or empty members', async () => {
  // `constructor` is a name that plain objects inherit, so a careless lookup in the table of
  // blocks would find something for it.
  const keys = ['goodscol', 'newmarketspike', 'marketgroup', 'marketlottery', 'marketbargain', 'constructor']
  const empty = keys.flatMap((key) =>
    [undefined, null, ''].map((data) => ({ key, data, params: null, style: { display: '1' } })),
  )
  const title = { key: 'graphictitle', style: { display: '1' }, params: { maintext: '为你推荐' } }
  const page = mount(DiyPage, { props: { diyItems: [...empty, title] as LayoutItem[] } })
  await vi.waitFor(() => expect(page.text()).toContain('为你推荐'))
})
