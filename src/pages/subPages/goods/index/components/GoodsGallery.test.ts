import { shallowMount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { appWidth } from '@/platform/system'
import GoodsGallery from './GoodsGallery.vue'

test('the gallery is as high as the picture in view, also after the film', async () => {
  const images = [{ file_path: 'wide.png' }, { file_path: 'high.png' }]
  const { vm } = shallowMount(GoodsGallery, { props: { images, video: 'film.mp4' } })
  vm.bannerChange()
  await vm.$nextTick()
  const load = (naturalHeight: number, index: number) =>
    vm.measure({ target: { naturalWidth: 100, naturalHeight } } as unknown as Event, index)
  const heights: number[] = []
  const look = () => heights.push(vm.swiperHeight / appWidth())
  vm.setCurrent(1)
  load(50, 0)
  load(200, 1)
  look()
  vm.bannerChange()
  await vm.$nextTick()
  vm.bannerChange()
  await vm.$nextTick()
  load(200, 1)
  look()
  expect(heights).toEqual([2, 0.5])
})
