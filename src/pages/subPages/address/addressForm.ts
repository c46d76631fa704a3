import { defineComponent } from 'vue'
import { app } from '@/common/app'
import { tellIfLost } from '@/common/lostConnection'
import { Newest } from '@/common/newest'
import type { Numeric } from '@/common/records'
import { submission } from '@/common/submission'
import { isSame } from '@/common/values'
import type PointPicker from '@/components/map/PointPicker.vue'
import { showLoadingIndicator } from '@/platform/dialogs'
import { fetchPlaceAt, saveAddress, type AddressForm } from './api'
import { faultOf } from './form'

const emptyForm = (): AddressForm => ({
  name: '',
  phone: '',
  detail: '',
  region: '',
  default: '0',
  lat: '',
  lng: '',
})

/** What the forms of a new and of an old address have in common: the point on the map, and saving. */
export const addressForm = defineComponent({
  data: () => ({
    form: emptyForm(),
    region: [] as string[],
    code: [] as string[],
    cityPickerValueDefault: [0, 0, 0] as Numeric[],
    points: new Newest(),
    /** The place of a point is looked up: until then the form holds the old one. */
    isLocating: false,
    saving: submission(),
    error: '',
  }),
  computed: {
    /** The operator wants every address to have a position. */
    hasMap(): boolean {
      return isSame(this.$util.deepGet(this.settingData, 'share.arraign.is_arraign'), 1)
    },
  },
  methods: {
    /** A point on the map fills in region, street and position. */
    async chooseLocation() {
      const point = await (this.$refs.points as InstanceType<typeof PointPicker>).choose(this.form)
      if (!point) return
      const isNewest = this.points.next()
      this.isLocating = true
      showLoadingIndicator('正在查找地址...')
      try {
        const place = await fetchPlaceAt(point)
        if (!isNewest()) return
        const areas = [place?.province, place?.city, place?.district]
        this.code = areas.map((area) => String(area?.id ?? ''))
        this.region = areas.map((area) => area?.name ?? '')
        this.cityPickerValueDefault = this.code
        this.form.detail = place?.address ?? ''
        this.form.lat = point.lat
        this.form.lng = point.lng
      } catch (failure) {
        tellIfLost(failure)
      } finally {
        if (isNewest()) this.isLocating = false
      }
    },
    async save(form: AddressForm, onSaved = () => {}) {
      const isEdited = Boolean(form.address_id)
      this.error = faultOf(form, { isEdited, needsPosition: this.hasMap })
      if (this.error) return app.showError(this.error)
      if (this.isLocating) return
      const send = async () => {
        const answer = await saveAddress(form)
        onSaved()
        return answer
      }
      const back = () => this.$page.back()
      return this.saving.send(send, {
        wait: '提交中...',
        done: ({ msg }) => msg || '保存成功',
        then: back,
        matter: isEdited ? undefined : { name: 'new address', guess: '地址可能已经保存', look: back },
      })
    },
  },
})
