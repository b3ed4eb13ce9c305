// The controls behind dialogs.ts, in a chunk of their own: no page needs them for its first render.
import 'vant/es/style/base.css'
import 'vant/es/overlay/index.css'
import 'vant/es/popup/index.css'
import 'vant/es/loading/index.css'
import 'vant/es/button/index.css'
import 'vant/es/toast/index.css'
import 'vant/es/dialog/index.css'
import 'vant/es/action-sheet/index.css'
import '@/styles/controls.css'

export { ActionSheet, closeDialog, closeToast, showDialog, showToast } from 'vant'
