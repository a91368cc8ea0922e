/*
 * Mounts the app, then starts the window stack with a screen loader and handlers for leaving and
 * failure. Once the bottom window is `main`, a watcher calls `loadAll`.
 */
import { createApp, watch } from 'vue'
import App from './App.vue'
import { alert, showWaiting, toast } from './lib/ui/messages'
import { flagStorage } from './platform/store'
import { startWindows, windows } from './platform/windows'
import { findScreen, loadAll, MissingScreen } from './screens'
import './style.css'

/** Its code may still have to come over a slow network. */
async function loadScreen(name: string) {
  const done = showWaiting()
  const tooLate = new Promise<never>((_, reject) => setTimeout(() => reject(new Error(`${name} doesn't arrive`)), 30_000))
  // Losing the race cancels nothing: a late screen may still load, and a late timeout rejects
  // silently because the race handles it.
  return Promise.race([findScreen(name), tooLate]).finally(done)
}

createApp(App).mount('#app')

void startWindows(flagStorage.getItem('guide') === 'yes' ? 'login' : 'hello', {
  findScreen: loadScreen,
  onLeaving: () => toast('再按一次会退出哦'),
  onFailure(error, again) {
    console.error(error)
    const message = '页面打不开，请检查网络后再试，或重新打开应用'
    // `openFirst` passes `again`; after a failed `openNew` the window below simply stays.
    if (again) void alert(message, '', '重新加载').then(again)
    else toast(error instanceof MissingScreen ? '当前版本还没有这个功能' : message)
  },
})

watch(
  () => windows[0]?.page === 'main',
  signedIn => signedIn && loadAll().catch(error => console.warn('not all loaded', error)),
)
