// Shows what members have uploaded, on the origin on which staff are signed in: so no file ever becomes a page.
const holder = window.parent === window ? window.opener : window.parent
const main = document.querySelector('main')
let shown
let objectUrls = []

function element(tag, properties, ...children) {
  const made = Object.assign(document.createElement(tag), properties)
  made.append(...children)
  return made
}

/** The browser treats the file as being of this type, whatever it holds. */
function addressOf(file, type) {
  objectUrls.push(URL.createObjectURL(new Blob([file], { type })))
  return objectUrls.at(-1)
}

/** Even opened in a tab of its own, a picture at such an address is not of our origin. */
const asData = (file) =>
  new Promise((resolve, reject) => {
    Object.assign(new FileReader(), { onload: ({ target }) => resolve(target.result), onerror: reject }).readAsDataURL(file)
  })

async function picture(file, name) {
  const image = element('img', { alt: name, src: await asData(file) })
  await new Promise((resolve, reject) => Object.assign(image, { onload: resolve, onerror: reject }))
  const zoom = element('button', { title: 'Zoom' }, image)
  zoom.setAttribute('aria-pressed', 'false')
  zoom.onclick = () => zoom.setAttribute('aria-pressed', String(zoom.getAttribute('aria-pressed') === 'false'))
  return zoom
}

const endings = {
  'application/pdf': '.pdf',
  'application/msword': '.doc',
  'application/vnd.openxmlformats-officedocument.wordprocessingml.document': '.docx',
}

function download(file, name) {
  const href = addressOf(file, 'application/octet-stream')
  const link = element('a', { href, download: name + (endings[file.type] ?? '') }, `Download ${name}`)
  return element('p', {}, 'This file can not be shown here. ', link)
}

async function viewOf(address, name) {
  const response = await fetch(address)
  if (!response.ok) throw new Error(`status ${response.status}`)
  const file = await response.blob()
  if (file.type.startsWith('image/')) return picture(file, name).catch(() => download(file, name))
  const isPdf = file.type.split(';')[0] === 'application/pdf' && navigator.pdfViewerEnabled !== false
  // Its pages have the whole width.
  return isPdf ? element('iframe', { title: name, src: `${addressOf(file, 'application/pdf')}#navpanes=0` }) : download(file, name)
}

/** A file that arrives late fills a section that has left the page with its case. */
async function fill(section, address, name) {
  section.replaceChildren(element('p', {}, 'Loading...'))
  try {
    section.replaceChildren(await viewOf(address, name))
  } catch {
    const again = element('a', { href: '#', onclick: () => (void fill(section, address, name), false) }, 'Try Again')
    section.replaceChildren(element('p', { role: 'alert' }, `${name} could not be loaded. `, again))
  }
}

function show(documents) {
  if (JSON.stringify(documents) === shown) return
  shown = JSON.stringify(documents)
  for (const address of objectUrls) URL.revokeObjectURL(address)
  objectUrls = []
  const sections = documents.map(() => element('section'))
  main.replaceChildren(...(sections.length ? sections : [element('p', {}, 'There is no document to show.')]))
  window.scrollTo(0, 0)
  sections.forEach((section, index) => void fill(section, documents[index], `Document ${index + 1}`))
}

window.addEventListener('message', ({ source, origin, data }) => {
  if (source === holder && origin === window.origin && Array.isArray(data?.documents)) show(data.documents)
})
show([])
holder?.postMessage('documentsWanted', window.origin)
