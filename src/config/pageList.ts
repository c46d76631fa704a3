import type { Component } from 'vue'

export interface PageFile {
  default: Component
}

/** What loads a page, by the path of its file. */
export const files = import.meta.glob<PageFile>(['../pages/**/*.vue', '!../pages/**/components/**'])
