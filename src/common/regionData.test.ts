import { expect, test, vi } from 'vitest'
import { buildRegions, regionData } from './regionData'

const NAMES = {
  '330106000': '西湖区',
  '330100000': '杭州市',
  '330000000': '浙江省',
  '330200000': '宁波市',
  '440000000': '广东省',
  '441900000': '东莞市',
  '441900003': '东城街道',
  '441900010': '以零结尾的镇',
  '442000000': '中山市',
  '442000101': '石岐街道',
  '442000110': '小榄镇',
  '420000000': '湖北省',
  '429000000': '省直辖县级行政区划',
  '429004000': '仙桃市',
  '710000000': '台湾省',
}

test('provinces, their cities and districts, the odd ones too', () => {
  const { provinces, cities, districts } = buildRegions(NAMES)
  const tree = provinces.map(({ label }, province) => [
    label,
    cities[province].map((city, place) => [
      city.label,
      districts[province][place].map((district) => district.label).join(' '),
    ]),
  ])
  expect(tree).toEqual([
    [
      '浙江省',
      [
        ['杭州市', '西湖区'],
        ['宁波市', ''],
      ],
    ],
    ['湖北省', [['省直辖县级行政区划', '仙桃市']]],
    [
      '广东省',
      [
        ['东莞市', '东城街道'],
        ['中山市', '石岐街道 小榄镇'],
      ],
    ],
    ['台湾省', []],
  ])
})

test('the lists that a picker holds already fill once, though the first request was lost', async () => {
  const send = vi.fn(async () => new Response(JSON.stringify({ code: 1, data: NAMES })))
  send.mockRejectedValueOnce(new Error('lost'))
  vi.stubGlobal('fetch', send)
  await regionData.init()
  const { provinceData, cityData, areaData } = regionData
  await Promise.all([regionData.init(), regionData.init()])
  vi.unstubAllGlobals()
  expect(send).toHaveBeenCalledTimes(2)
  expect(provinceData.map(({ label }) => label)).toEqual(['浙江省', '湖北省', '广东省', '台湾省'])
  expect([cityData[3], areaData[3], areaData[0]?.[0][0].label]).toEqual([undefined, undefined, '西湖区'])
})
