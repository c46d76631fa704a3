/*
 * Mounts a bare component with the sharing mixin on a stub page and checks that the card's path is
 * that page's own route behind a slash.
 */
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { pageShareMixin } from './pageShareMixin'

test('a page shares itself, though another may lie over it by now', () => {
  const $page = { route: 'pages/subPages/bonus/index', listen: () => () => undefined }
  const { vm } = mount({ mixins: [pageShareMixin], render: () => null }, { global: { mocks: { $page } } })
  const page = vm as unknown as InstanceType<typeof pageShareMixin>
  expect(page.pageShareMixin_createShareData()).toEqual({ path: '/pages/subPages/bonus/index?' })
})
