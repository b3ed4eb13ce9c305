import { articles, categories } from '../articles'
import { pageOf } from '../paging'
import { refuse } from '../protocol'
import type { Area } from '../routes'

const articleArea: Area = () => ({
  'GET /mallapi/articlecategory/page': ({ query }) => pageOf(categories, query),

  'GET /mallapi/articleinfo/page': ({ query }) => {
    const found = articles.filter(({ categoryId }) => !query.categoryId || categoryId === query.categoryId)
    // The newest first when asked for, else those that are read most.
    if (query.descs !== 'create_time') found.sort((a, b) => b.readNum - a.readNum)
    return pageOf(found, query)
  },

  'GET /mallapi/articleinfo/:id': ({ params }) => {
    const found = articles.find(({ id }) => id === params.id)
    if (!found) refuse('文章不存在或已下架')
    return found
  },
})

export default articleArea
