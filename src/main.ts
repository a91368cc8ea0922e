import { createApp } from 'vue'
import App from './App.vue'
import { toast } from './lib/ui'
import { flagStorage } from './platform/store'
import { startWindows } from './platform/windows'
import { findScreen } from './screens'
import './style.css'

createApp(App).mount('#app')

void startWindows(flagStorage.getItem('guide') === 'yes' ? 'login' : 'hello', {
  findScreen,
  onLeaving: () => toast('再按一次会退出哦'),
  onFailure(error) {
    console.error(error)
    toast('页面打不开，请检查网络后再试')
  },
})
