import { watch } from 'vue'
import { manifest } from '@/config/manifest'
import { topPage } from './pages'
import { tabBar } from './pages/tab-bar'

/** A line that only screen readers read, whenever it changes. Its own root keeps it out of the pages' texts. */
function createAnnouncer() {
  const host = document.body.appendChild(document.createElement('div'))
  host.className = 'spoken'
  // Below the app it would make the document taller than the screen.
  host.style.top = '0'
  const line = host.attachShadow({ mode: 'closed' }).appendChild(document.createElement('p'))
  line.setAttribute('role', 'status')
  return line
}

/**
 * Names the browser's tab and its history entries after the page on top: by its bar, or by its item in the tab bar.
 * Screen readers read the title only when a document opens, so each later page is announced to them here.
 */
export function watchTitle() {
  const title = () => {
    const { title, settings } = topPage.value ?? {}
    return title || (settings?.tab !== undefined && tabBar.items[settings.tab].text) || manifest.name
  }
  const announcer = createAnnouncer()
  watch(title, (now) => (announcer.textContent = document.title = now), { immediate: true })
}
