import { readStorage } from '@/platform/storage'

/** The parts of the growth game's skin that dress this page. */
interface PrizeSkin {
  TemplateType?: number | string
  prizeTopUrl?: string
  myPrizeBgUrl?: string
  prizeBottomUrl?: string
  runOutUrl?: string
  popNoneUrl?: string
}

const GROUNDS: Record<string, string | undefined> = { 1: '#F4FAF1', 2: '#DDFDFF' }

/** The skin of the game that was played last; empty when there was none. */
export const readSkin = (): PrizeSkin =>
  readStorage<{ templateComponent?: PrizeSkin }>('waterTemplate')?.templateComponent ?? {}

export const groundOf = ({ TemplateType }: PrizeSkin) => GROUNDS[String(TemplateType)] ?? '#f2f2f2'
