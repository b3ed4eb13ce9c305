import { watch } from 'vue'
import { manifest } from '@/config/manifest'
import { topPage } from './pages'
import { tabBar } from './pages/tab-bar'

/** Names the browser's tab and its history entries after the page on top: by its bar, or by its item in the tab bar. */
export function watchTitle() {
  const title = () => {
    const { title, settings } = topPage.value ?? {}
    return title || (settings?.tab !== undefined && tabBar.items[settings.tab].text) || manifest.name
  }
  watch(title, (now) => (document.title = now), { immediate: true })
}
