/*
 * Mounts the bare page that the bench measures beside the app.
 */
import { createApp } from 'vue'
import BarePage from './BarePage.vue'

createApp(BarePage).mount('#app')
