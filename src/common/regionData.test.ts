import { expect, test, vi } from 'vitest'
import { buildRegions, levelsOf, regionData } from './regionData'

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
  '460000000': '海南省',
  '469000000': '省直辖县级行政区划',
  '469001000': '五指山市',
  '469030000': '琼中黎族苗族自治县',
  '710000000': '台湾省',
  '810000000': '香港特别行政区',
  '810001000': '中西区',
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
    ['海南省', [['省直辖县级行政区划', '五指山市 琼中黎族苗族自治县']]],
    ['台湾省', []],
    ['香港特别行政区', []],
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
  expect(provinceData.map(({ label }) => label).join(' ')).toBe(
    '浙江省 湖北省 广东省 海南省 台湾省 香港特别行政区',
  )
  expect([cityData[4], areaData[4], areaData[0]?.[0][0].label]).toEqual([undefined, undefined, '西湖区'])
})

test.each([
  ['a county of the province itself', ['460000000', '469000000'], 3],
  ['a city without districts', ['330000000', '330200000'], 2],
  ['a province without cities', ['810000000'], 1],
])('a region ends with what the picker offers last: %s', (_, codes, levels) => {
  regionData.allData = buildRegions(NAMES).all
  expect(levelsOf(codes)).toBe(levels)
})
