import { reactive } from 'vue'

/** Window metrics in px, and the login flags that pages render by. */
export const store = reactive({
  windowWidth: 0,
  /** Design units (750 to the window's width) per px. */
  pixelRatio: 0,
  /** Height of the custom navigation bar, status bar included. */
  CustomBar: 0,
  HeightBar: 0,
  StatusBar: 0,
  menuHeight: 0,
  menuWidth: 0,
  leftMenuWidth: 0,
  leftMenuHeight: 0,
  /** A sign-in token is held. */
  isSession: false,
  /** Holds back pop-ups of the designed tabs once a session has ended. It is true before a sign-in too: ask `isUserLogin`. */
  isLogin: true,
  isPhone: true,
  /** Scale of goods grids: 2 on phones, 1.2 on tablets. */
  multipleView: 2,
  padWidth: 550,
  bigPhone: 430,
  smallWidth: 310,
  isIOS: false,
})

export type Store = typeof store

/** The one way to change the store; fields not named keep their values. */
export const updateData = (data: Partial<Store>) => void Object.assign(store, data)
