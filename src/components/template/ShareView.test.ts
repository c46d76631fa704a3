import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import { layers } from '@/platform/dialogs'
import { saveImage } from '@/platform/media'
import { openPermissionSettings } from '@/platform/permissions'
import { withQuery } from '@/platform/routes'
import ShareView from './ShareView.vue'

vi.mock('@/platform/media', () => ({ saveImage: vi.fn(async () => 'saved') }))
vi.mock('@/platform/permissions', () => ({ openPermissionSettings: vi.fn() }))

afterEach(() => {
  vi.restoreAllMocks()
  layers.modals.length = 0
})

/** A sheet, and the back end that is asked for its posters: each `answer` goes to the oldest open question. */
const mountSheet = (props: object) => {
  const open: ((answer: unknown) => void)[] = []
  const ask = vi
    .spyOn(app, '_postP')
    .mockImplementation(() => new Promise((resolve) => open.push(resolve as () => void)))
  const sheet = mount(ShareView, {
    props,
    global: { stubs: { PageLayer: { template: '<div><slot /></div>' } }, mocks: { $page: {} } },
  })
  return {
    sheet,
    asked: () => ask.mock.calls.map(([, params]) => params),
    async answer(data: unknown) {
      open.shift()?.({ code: 1, data })
      await flushPromises()
    },
    async toggle() {
      sheet.vm.shareswich()
      await flushPromises()
    },
    async tap(text: string) {
      await sheet
        .findAll('button')
        .find((button) => button.text() === text)!
        .trigger('click')
      await flushPromises()
    },
    shown: () => sheet.find('img').attributes('src'),
  }
}

test('a poster that came too late is dropped, and the next one is asked for with the same id', async () => {
  const { toggle, answer, asked, shown, sheet, tap } = mountSheet({ posterType: 'goods', pid: 5 })
  await toggle()
  await toggle()
  await toggle()
  await answer('late.png')
  expect(sheet.find('img').exists()).toBe(false)
  await tap('保存海报')
  expect(saveImage).not.toHaveBeenCalled()
  await answer('poster.png')
  expect(shown()).toBe('poster.png')
  await toggle()
  await toggle()
  expect(asked()).toEqual([0, 1].map(() => ({ goods_id: 5, activitys_id: '', diyPoster: 1 })))
  expect(sheet.emitted('on-img-chane')).toEqual([['poster.png']])
})

test('with force every opening makes a new poster, and no friend gets the link of the one before', async () => {
  const { toggle, answer, asked, shown, sheet, tap } = mountSheet({ posterType: 'dealer', force: true })
  await toggle()
  await answer('first.png')
  await toggle()
  await toggle()
  await answer({ a_url: 'https://a.cn/?id=2' })
  await tap('分享给朋友')
  await toggle()
  await toggle()
  await tap('分享给朋友')
  expect(sheet.emitted('shareApp')).toEqual([['id=2'], ['']])
  await answer('third.png')
  expect(asked()).toHaveLength(3)
  expect(shown()).toBe('third.png')
  expect(sheet.emitted('on-img-chane')).toEqual([['first.png'], [''], ['third.png']])
})

test('a picture of the page is what shows and what is saved, also when it changes while open', async () => {
  const { toggle, asked, shown, sheet, tap } = mountSheet({
    posterType: 'clock',
    customPic: 'old.png',
    onlyPoster: true,
  })
  await toggle()
  expect(sheet.text()).not.toContain('分享给朋友')
  await sheet.setProps({ customPic: 'new.png' })
  expect(shown()).toBe('new.png')
  await tap('保存海报')
  expect(saveImage).toHaveBeenLastCalledWith('new.png')
  expect(asked()).toEqual([])
})

test('the next poster is saved, too, while the last one is still on its way, and each of them once', async () => {
  vi.mocked(saveImage)
    .mockClear()
    .mockReturnValueOnce(new Promise(() => undefined))
  const { sheet, toggle, tap } = mountSheet({ posterType: 'clock', customPic: 'last.png' })
  await toggle()
  await tap('保存海报')
  await tap('保存海报')
  await sheet.setProps({ customPic: 'next.png' })
  await tap('保存海报')
  expect(vi.mocked(saveImage).mock.calls).toEqual([['last.png'], ['next.png']])
})

test('a poster that could not be had can be asked for again, and its picture loaded again', async () => {
  const { sheet, toggle, answer, shown, tap } = mountSheet({ posterType: 'member' })
  await toggle()
  await answer('')
  await tap('海报没有生成，点击重试')
  await answer('poster.png')
  await sheet.find('img').trigger('error')
  await tap('海报没有加载出来，点击重试')
  expect(shown()).toBe('poster.png')
})

test('a refused album: the next tap opens the settings, the one after saves', async () => {
  vi.mocked(saveImage).mockResolvedValueOnce('denied')
  const { toggle, tap } = mountSheet({ posterType: 'clock', customPic: 'a.png' })
  await toggle()
  await tap('保存海报')
  expect(layers.modals.map(({ content }) => content)).toEqual(['获取权限失败,请重试'])
  await tap('保存海报')
  expect(openPermissionSettings).toHaveBeenCalledOnce()
  await tap('保存海报')
  expect(layers.toast?.title).toBe('保存成功')
})

test.each([
  ['store', { pid: 3, viewStyle: '2' }, 'pId=3&posterType=store'],
  [
    'luck',
    { pid: 2, activityData: { luck_id: 2, note: '' }, periodId: 8 },
    'pId=2&posterType=luck&luck_id=2&period_id=8',
  ],
])(
  'a %s poster has a page of its own, and a friend is told of without a link',
  async (kind, props, query) => {
    const open = vi.spyOn(app, 'navigationTo').mockReturnValue(undefined)
    const { sheet, tap } = mountSheet({ posterType: kind, ...props })
    await tap('生成海报')
    const [poster] = open.mock.lastCall!
    expect(withQuery(String(poster.url), poster.query)).toBe(`pages/mainPages/poster/poster?${query}`)
    await sheet.find('button').trigger('click')
    expect(sheet.emitted('shareApp')).toEqual([['']])
  },
)
