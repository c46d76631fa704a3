import { mount } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import type { SoundEvents } from '@/platform/sound'
import DiyAudio from './Audio.vue'
import AudioIcon from './AudioIcon.vue'

const players = vi.hoisted(() => [] as Player[])

interface Player {
  source: string
  events: SoundEvents
  isPlaying: boolean
  position: number
}

vi.mock('@/platform/sound', () => ({
  Sound: class implements Player {
    length = 125
    position = 0
    isPlaying = false
    constructor(
      private address: string,
      public events: SoundEvents,
    ) {
      players.push(this)
    }
    get source() {
      return this.address
    }
    /** Ends what plays, without an event. */
    set source(address: string) {
      this.address = address
      this.isPlaying = false
    }
    play() {
      this.isPlaying = true
      this.events.onPlay?.()
    }
    pause() {
      this.isPlaying = false
      this.events.onStop?.()
    }
    seek(position: number) {
      this.position = position
      this.play()
    }
    destroy() {
      this.isPlaying = false
    }
  },
}))

beforeEach(() => void players.splice(0))

test('a sound shows how far it is, goes on from where the slider is put, and ends with its block', async () => {
  const params = { audio: 'lake.mp3', title: '西湖' }
  const block = mount(DiyAudio, { props: { itemStyle: { display: '1' }, params } })
  const [player] = players
  player.events.onTime?.(62.5, 125)
  await block.vm.$nextTick()
  const slider = block.get('input')
  slider.element.value = '300'
  await slider.trigger('input')
  // Put back to where it was, the slider reports no change.
  await slider.trigger('touchend')
  player.events.onTime?.(62.5, 125)
  await block.vm.$nextTick()
  expect([block.get('.row').text(), slider.element.value]).toEqual(['01:02/02:05', '500'])
  slider.element.value = '800'
  await slider.trigger('change')
  expect([player.position, player.isPlaying, block.find('[aria-label="暂停"]').exists()]).toEqual([
    100,
    true,
    true,
  ])

  await block.setProps({ params: { ...params, audio: 'tea.mp3' } })
  expect([player.isPlaying, players[1].source, block.find('[aria-label="播放"]').exists()]).toEqual([
    false,
    'tea.mp3',
    true,
  ])
  await block.get('button').trigger('click')
  block.unmount()
  expect(players[1].isPlaying).toBe(false)
})

test('a sound ends where another begins', async () => {
  const [first, second] = ['lake.mp3', 'tea.mp3'].map((audio) =>
    mount(DiyAudio, { props: { itemStyle: { display: '2' }, params: { audio } } }),
  )
  await first.get('button').trigger('click')
  await second.get('button').trigger('click')
  expect(players.map(({ isPlaying }) => isPlaying)).toEqual([false, true])
  expect(first.find('[aria-label="播放"]').exists()).toBe(true)
})

test('the music of a page follows the page, and the page hears of every change', async () => {
  const icon = mount(AudioIcon, { props: { src: 'song.mp3' } })
  await icon.setProps({ value: 'play' })
  await icon.setProps({ value: 'pause' })
  expect(players[0].isPlaying).toBe(false)
  await icon.trigger('click')
  await icon.setProps({ src: 'next.mp3' })
  expect([players[0].source, players[0].isPlaying]).toEqual(['next.mp3', true])
  expect(icon.emitted('input')).toEqual([['play'], ['pause'], ['play']])
})
