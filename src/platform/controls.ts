// The controls behind dialogs.ts, in a chunk of their own: no page needs them to stand.
import 'vant/es/style/base.css'
import 'vant/es/overlay/index.css'
import 'vant/es/popup/index.css'
import 'vant/es/loading/index.css'
import 'vant/es/button/index.css'
import 'vant/es/toast/index.css'
import 'vant/es/dialog/index.css'
import 'vant/es/action-sheet/index.css'
import '@/styles/controls.css'

export { ActionSheet, closeToast, showDialog, showToast } from 'vant'
