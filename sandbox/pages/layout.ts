import { escapeHtml } from '../tools/escapeHtml'

/** A page of the sandbox itself, plainly told apart from the product's. */
export const layout = (title: string, body: string) => `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${escapeHtml(title)}</title>
<style>
  body { max-width: 34rem; margin: 0 auto; padding: 32px 20px; font: 16px/1.5 system-ui, sans-serif; color: #26303c; background: #eef1f5 }
  main, article { margin-bottom: 16px; padding: 20px 24px; border: 1px solid #d3dae3; border-radius: 10px; background: #fff }
  h1 { margin: 0 0 16px; font-size: 1.4rem }
  h2 { margin: 0; font-size: 1.05rem }
  label { display: block; margin: 12px 0 }
  input { box-sizing: border-box; width: 100%; height: 46px; padding: 0 12px; border: 1px solid #8a94a1; border-radius: 8px; font: inherit }
  button { min-height: 46px; margin: 8px 8px 0 0; padding: 0 20px; border: 1px solid #3b5b8c; border-radius: 8px; background: #3b5b8c; color: #fff; font: inherit }
  button.second { background: none; color: #3b5b8c }
  small { color: #5b6675 }
  .error { color: #a3261d }
</style>
${body}
</html>`
