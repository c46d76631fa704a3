import { defineComponent } from 'vue'
import type { Numeric } from '@/common/records'
import type PointPicker from '@/components/template/PointPicker.vue'
import { fetchPlaceAt, type AddressForm } from './api'

const emptyForm = (): AddressForm => ({
  name: '',
  phone: '',
  detail: '',
  region: '',
  default: '0',
  lat: '',
  lng: '',
})

/** A point on the map fills in region, street and position. */
export const picking = defineComponent({
  data: () => ({
    form: emptyForm(),
    region: [] as string[],
    code: [] as string[],
    cityPickerValueDefault: [0, 0, 0] as Numeric[],
    disabled: false,
    error: '',
  }),
  methods: {
    async chooseLocation() {
      const point = await (this.$refs.points as InstanceType<typeof PointPicker>).choose(this.form)
      if (!point) return
      const place = await fetchPlaceAt(point).catch(() => null)
      if (!place) return
      const areas = [place.province, place.city, place.district]
      this.code = areas.map((area) => String(area?.id ?? ''))
      this.region = areas.map((area) => area?.name ?? '')
      this.cityPickerValueDefault = this.code
      this.form.detail = place.address ?? ''
      this.form.lat = point.lat
      this.form.lng = point.lng
    },
  },
})
