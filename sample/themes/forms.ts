/*
 * Hands out the operator's forms by type and stores what people fill in. The first route looks a
 * form up in the fixed table; the second decodes the sent fields and appends them to a list held
 * per shop, which other modules can read through the exported memory.
 */
import type { FormField } from '../../src/components/page/form/fields.ts'
import { needUser, sentList, themeMemory, type Theme } from '../theme.ts'

/** Forms that the operator has made, by what they are for: "3" for lotteries, "4" for people who want to sell. */
const FORMS: Record<string, FormField[]> = {
  3: [
    { field_type: '1', name: '姓名', tips: '领奖时核对', required: '1', default: '' },
    { field_type: '1', name: '手机号', tips: '中奖后通知您', required: '0', default: '' },
  ],
  4: [
    { field_type: '1', name: '所在小区', tips: '方便我们安排线下活动', required: '0', default: '' },
    {
      field_type: '6',
      name: '打算怎么推广',
      required: '1',
      default: '',
      meal: [
        { id: 1, balanceone: '朋友圈' },
        { id: 2, balanceone: '微信群' },
        { id: 3, balanceone: '线下门店' },
      ],
    },
  ],
}

/** What people have answered. */
export const answeredForms = themeMemory(
  () => [] as { form_submit_id: number; user_id: number; fields: FormField[] }[],
)

export default {
  routes: {
    'form.form/formDetail': ({ params }) => {
      // An unknown type is answered with no fields instead of a refusal.
      const value = FORMS[params.type]
      return value ? { form_id: params.type, value } : { form_id: '', value: [] }
    },
    'form.form/goodsFormSubmit': (call) => {
      const { user_id } = needUser(call)
      const fields = sentList<FormField>(call.params.value, 'base64')
      const answers = answeredForms(call.shop)
      // Numbers run from 1 with the length of the list, so they stay unique only while no answer
      // is removed.
      const form_submit_id = answers.length + 1
      answers.push({ form_submit_id, user_id, fields })
      return { form_submit_id }
    },
  },
} satisfies Theme
