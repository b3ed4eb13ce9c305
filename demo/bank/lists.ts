/* Districts and occupations in the bank's codes. */

const REGIONS: Record<string, Record<string, string[]>> = {
  浙江省: {
    杭州市: ['上城区', '拱墅区', '西湖区', '滨江区'],
    宁波市: ['海曙区', '江北区', '鄞州区'],
    绍兴市: ['越城区', '柯桥区'],
  },
  江苏省: { 南京市: ['玄武区', '秦淮区', '鼓楼区'], 苏州市: ['姑苏区', '吴中区'] },
  上海市: { 上海市: ['黄浦区', '徐汇区', '静安区'] },
}

const COUNTRY = '100000'

export const addresses = [
  { addr_code: COUNTRY, addr_name: '中国', addr_level: '1', parent_addr_code: '0' },
  ...Object.entries(REGIONS).flatMap(([province, cities], p) => {
    const provinceCode = String(330000 + p * 10000)
    return [
      { addr_code: provinceCode, addr_name: province, addr_level: '2', parent_addr_code: COUNTRY },
      ...Object.entries(cities).flatMap(([city, districts], c) => {
        const cityCode = String(Number(provinceCode) + (c + 1) * 100)
        return [
          { addr_code: cityCode, addr_name: city, addr_level: '3', parent_addr_code: provinceCode },
          ...districts.map((district, d) => ({
            addr_code: String(Number(cityCode) + d + 1),
            addr_name: district,
            addr_level: '4',
            parent_addr_code: cityCode,
          })),
        ]
      }),
    ]
  }),
]

const JOBS: Record<string, string[]> = {
  专业技术人员: ['教师', '医生', '工程师', '设计师'],
  商业和服务业人员: ['销售', '餐饮服务', '物流配送'],
  机关和企业职员: ['行政', '财务', '管理人员'],
  其他: ['自由职业', '学生', '退休'],
}

export const occupations = Object.entries(JOBS).flatMap(([category, classes], index) => {
  const id = String(index + 1).padStart(2, '0')
  return [
    { oct_id: id, occupation: category, type: '0', parent_oct_id: '' },
    ...classes.map((name, index) => ({
      oct_id: `${id}${String(index + 1).padStart(2, '0')}`,
      occupation: name,
      type: '1',
      parent_oct_id: id,
    })),
  ]
})
