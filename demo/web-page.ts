/** A page of the group's web server. */
export const webPage = (title: string, body: string, script = '') => `<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8" />
<meta name="viewport" content="width=device-width, initial-scale=1" />
<title>${title}</title>
<style>
  body { margin: 0; padding: 20px; color: #1c1c1f; font: 15px/1.9 system-ui, 'PingFang SC', 'Noto Sans CJK SC', sans-serif }
  h1 { font-size: 20px } h2 { font-size: 16px } p { color: #5d5d66 }
</style>
${body}
${script && `<script>${script}</script>`}
</html>`
