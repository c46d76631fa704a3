import { isPhone } from './system'

const selectAndCopy = (text: string) => {
  const field = document.createElement('textarea')
  field.value = text
  field.style.cssText = 'position:fixed;opacity:0'
  document.body.append(field)
  field.select()
  const copied = document.execCommand('copy')
  field.remove()
  return copied
}

const copyOnPhone = async (text: string) => {
  const { Clipboard } = await import('@capacitor/clipboard')
  await Clipboard.write({ string: text })
}

/** True if it has worked. Await nothing before: a browser copies only during the tap itself. */
export const copyText = async (text: string) => {
  try {
    await (isPhone() ? copyOnPhone(text) : navigator.clipboard.writeText(text))
    return true
  } catch {
    return selectAndCopy(text)
  }
}
