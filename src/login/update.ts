// The directory service announces which version of the app's resource package is current. Another one than this is fetched.
import { ref, watch } from 'vue'
import { request, succeeded } from '../lib/service/request'
import { alert, confirm, showWaiting } from '../lib/ui/messages'
import type { Config } from '../platform/config'
import { os } from '../platform/device'
import { log } from '../platform/log'
import { flagStorage } from '../platform/store'
import { version } from '../platform/version'
import { windows } from '../platform/windows'

/** 1.999 MiB reads 1.99. */
const size = (bytes: number) => Math.floor((bytes * 100) / 1048576) / 100

export async function checkUpdate({ directory, packageKey }: Config, code: string, phone: { uuid: string; unitType: string }) {
  const answer = await request(directory + '/getVersion', { code, Current: '09', ...phone }, { background: true })
  const announced = answer?.data?.[0]
  if (!succeeded(answer) || !announced || Number(announced.Version) === version) return
  // A package may call itself older than it is announced; it won't get newer by being installed once more.
  const announcement = `${announced.Version} ${announced.DownloadLink}`
  if (flagStorage.getItem('installed') === announcement) return

  if (os !== 'Android') await alert('有新的更新可用,请立即升级', '', '立即升级')
  else if (!(await confirm('有新的更新可用，是否升级', '立即升级', '取消'))) return
  if (await update(announced.DownloadLink, packageKey)) flagStorage.setItem('installed', undefined, announcement)
}

/** Whether the package was installed. */
async function update(link: string, packageKey: string): Promise<boolean> {
  // Loaded only now, because most days bring no update.
  const { download } = await import('../platform/download')
  const { checkPlace, installPackage, restart } = await import('../platform/packages')

  let done = () => {}
  try {
    checkPlace()
    const title = ref('开始下载')
    done = showWaiting(title, true)
    let [sofar, total] = [0, 0]
    const { status, file } = await download(link, 'update', ({ downloadedSize, totalSize }) => {
      sofar = downloadedSize || sofar
      total = totalSize || total
      title.value = `已下载 ${size(sofar)}M /${size(total)}M`
    })
    done()
    if (status !== 200 || !file) {
      void alert('下载升级文件失败！请检查网络再试！')
      return false
    }

    done = showWaiting('更新中...', true)
    await installPackage(file, packageKey)
    log(`package installed: ${link}`)
    flagStorage.setItem('needwait', undefined, '1')
    whenNothingIsOpen(restart)
    return true
  } catch (error) {
    log(`package refused: ${error}`)
    const { code = 0, message } = error as Error & { code?: number }
    void alert(`更新资源失败[${code}]：${message}`)
    return false
  } finally {
    done()
  }
}

/** What somebody is entering would be lost. */
function whenNothingIsOpen(act: () => void) {
  const isOpen = () => windows.some(({ unsaved }) => unsaved)
  watch(isOpen, open => open || setTimeout(act), { immediate: true })
}
