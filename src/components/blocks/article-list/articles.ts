import { computed, ref, shallowRef } from 'vue'
import { articleCategoryPage, articlePage, type ArticleCategory } from '@/api/articles'
import { attempt } from '@/api/errors'
import { succeeded } from '@/api/parts'
import { unwrap } from '@/api/request'
import { useLatest } from '@/composables/latest'
import { usePagedList, type PagedListState } from '@/composables/paged-list'
import { filterForm } from '@/utils/text'

const PAGE = { searchCount: false, current: 1, size: 10, ascs: '', descs: '' }

/** The first ten categories, and the articles of the chosen one page by page. */
export function useArticles() {
  const articleCategoryList = shallowRef<ArticleCategory[]>([])
  const tabCur = ref(0)
  /** The state of the categories request, until there is a category to choose. */
  const waiting = ref<PagedListState | undefined>('loading')
  const beginRequest = useLatest()

  const articles = usePagedList(
    (page) => {
      const parameter = { categoryId: articleCategoryList.value[tabCur.value].id, isHot: '' }
      return unwrap(articlePage({ ...PAGE, ...page, descs: 'create_time', ...filterForm(parameter) }))
    },
    { loadOn: 'demand' },
  )

  function tabSelect(index: number) {
    tabCur.value = index
    return articles.restart()
  }

  /** The current articles stay until the new ones arrive. */
  async function start() {
    const isLatest = beginRequest()
    waiting.value = 'loading'
    const response = await attempt(articleCategoryPage({ ...PAGE }))
    if (!isLatest()) return
    if (!succeeded(response)) return void (waiting.value = 'failed')
    articleCategoryList.value = response.data?.records ?? []
    tabCur.value = 0
    waiting.value = articleCategoryList.value.length ? undefined : 'ended'
    if (!waiting.value) await articles.refresh()
  }

  async function reachBottom() {
    if (waiting.value === 'failed') await start()
    else if (!waiting.value) await articles.more()
  }

  return {
    articleCategoryList,
    tabCur,
    articleList: computed(() => (waiting.value === 'ended' ? [] : articles.entries)),
    state: computed(() => waiting.value ?? articles.state),
    start,
    tabSelect,
    reachBottom,
  }
}
