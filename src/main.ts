import { createApp } from 'vue'
import App from './App.vue'
import { showWaiting, toast } from './lib/ui/messages'
import { flagStorage } from './platform/store'
import { startWindows } from './platform/windows'
import { findScreen, MissingScreen } from './screens'
import './style.css'

/** Its code may still have to come over a slow network. */
async function loadScreen(name: string) {
  const done = showWaiting()
  const tooLate = new Promise<never>((_, reject) => setTimeout(() => reject(new Error(`${name} doesn't arrive`)), 30_000))
  return Promise.race([findScreen(name), tooLate]).finally(done)
}

createApp(App).mount('#app')

void startWindows(flagStorage.getItem('guide') === 'yes' ? 'login' : 'hello', {
  findScreen: loadScreen,
  onLeaving: () => toast('再按一次会退出哦'),
  onFailure(error) {
    console.error(error)
    toast(error instanceof MissingScreen ? '当前版本还没有这个功能' : '页面打不开，请检查网络后再试，或重新打开应用')
  },
})
