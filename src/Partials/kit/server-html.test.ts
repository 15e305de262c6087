/*
 * Renders pieces of HTML through the component and compares what is left in the page: which markup
 * is dropped, how bindings are filled in, and which elements become components. The tests go
 * through `show`, which mounts a fresh app for each text; the filter registry and the `root`
 * object are shared, so the registry is rebuilt before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { createApp, nextTick, reactive } from 'vue'
import { loadCleaner } from '#app/Directives/ServerHtml/sanitise'
import { createModule, loadModule, resetModules } from '#framework/modules'
import { root } from '#framework/root'
import ServerHtml from './server-html.vue'

// The cleaner is awaited first because `show` mounts and reads its result in one go, with no wait
// in which it could still load.
beforeEach(async () => {
  await loadCleaner()
  resetModules()
  createModule('filters').filter('ordinal', (place: number) => `${place}rd`)
  loadModule('filters')
})

const helpIcon = 'help-icon'

/**
 * The component registered here declares no props, so Vue hands it all attributes, and it prints
 * them as JSON that a test can read. Without `values` only the root level can fill a binding.
 */
function show(html: string, values?: object, lifeless = false) {
  const app = createApp(ServerHtml, { html, values, lifeless })
  app.component(helpIcon, (given: object) => JSON.stringify(given))
  const place = document.createElement('div')
  app.mount(place)
  return place.firstElementChild!
}

// Each row gives a name, the text and the exact inner HTML expected. For the inherited member,
// `name.length` of "Ann" gives 3 while `name.constructor.name` leaves nothing.
test.each([
  ['an event attribute', '<b onclick="run()">hi</b>', '<b>hi</b>'],
  ['a picture that fails', '<img src="x" onerror="run()">', '<img src="x" alt="">'],
  ['a script', 'a<script>run()</script>b', 'ab'],
  ['a drawing with a script', '<svg><script>run()</script><circle onload="run()"/></svg>ok', 'ok'],
  ['a drawing that calls', '<svg><a xlink:href="javascript:run()"><text>x</text></a></svg>', ''],
  ['a link that runs', '<a href="javascript:run()">x</a>', '<a>x</a>'],
  ['a hidden scheme', '<a href=" java&#9;script:run()">x</a>', '<a>x</a>'],
  ['a scheme of another app', '<a href="sms:123">x</a><a href="tel:123">y</a>', '<a>x</a><a href="tel:123">y</a>'],
  ['a data page', '<a href="data:text/html,x">x</a>', '<a>x</a>'],
  ['a form', '<form action="https://evil.test"><input name="password"></form>', ''],
  [
    'a field that nobody can fill',
    'a<input required hidden><select required></select><textarea required></textarea><button>b</button>',
    'ab',
  ],
  ['a popover', '<div popover id="over">x</div>', '<div id="over">x</div>'],
  ['a style sheet', '<style>* { display: none }</style>x', 'x'],
  ['a page inside', '<iframe srcdoc="<script>run()</script>"></iframe>', ''],
  ['a page of our own inside', '<iframe src="/my-account"></iframe><iframe src="javascript:run()"></iframe>', ''],
  ['an expression', '{{constructor.constructor("run()")()}}{{1+1}}!', '!'],
  ['an inherited member', '{{ name.constructor.name }}{{ name.length }}', '3'],
  ['a binding in an attribute', '<b title="{{ name }}">x</b>', '<b title="{{ name }}">x</b>'],
  ['an operation as an attribute', '<b innerHTML="<img src=x onerror=run()>" textContent="x" ref="x">ok</b>', '<b>ok</b>'],
])('%s in a text does no harm', (_, html, shown) => {
  expect(show(html, { name: 'Ann' }).innerHTML).toBe(shown)
})

// `place` is missing from the screen's values at first, so the root's 1 shows until 3 is set
// there. The filter adds "rd" to whatever it gets, hence "1rd". Despite its `::` the binding
// follows the change, and the name's angle brackets come out as text.
test('a binding reads a value, the screen’s before the root level’s, and follows it', async () => {
  Object.assign(root, { RootData: { Individual: { FirstName: '<Ann>' } }, place: 1 })
  const values = reactive<{ place?: number }>({})
  const text = show("{{ RootData.Individual.FirstName }} is {{::place | ordinal }} {{ 'today' }}", values)
  expect(text.textContent).toBe('<Ann> is 1rd today')
  values.place = 3
  await nextTick()
  expect(text.textContent).toBe('<Ann> is 3rd today')
})

test('a page of another site stands in a frame that can’t reach ours', () => {
  const frame = show('<iframe src="https://video.test/1" onload="run()" allow="camera"></iframe>').querySelector('iframe')!
  expect(frame.getAttributeNames()).not.toContain('onload')
  expect(frame.getAttribute('allow')).toBeNull()
  expect(frame.getAttribute('sandbox')).not.toMatch(/top-navigation|forms|modals/)
})

// The printed JSON shows that quoted and object-like attributes arrive as real values and that
// `onclick` doesn't arrive at all. `progress-bar` isn't registered in this app, and only its text
// is expected.
test('our own elements come to life with written values', () => {
  const text = show(
    `<help-icon data="'faq-help'" extra="{View: 'worker', Categories: [1]}" onclick="run()"></help-icon><progress-bar value="1">x</progress-bar>`,
  )
  expect(text.textContent).toBe('{"data":"faq-help","extra":{"View":"worker","Categories":[1]}}x')
})

// With `lifeless` set, the braces stay as written although `name` has a value; the link keeps only
// its words, and the icon and the frame go.
test('what members write to each other keeps its formatting, and nothing in it is live', () => {
  const html =
    '<p class="mask" style="color: red">{{ name }} <a href="/help">Help</a></p><help-icon data="goals"></help-icon><iframe src="https://videos.test"></iframe>'
  expect(show(html, { name: 'Maya' }, true).innerHTML).toBe('<p style="color: red">{{ name }} Help</p>')
})

test.each([
  ['/logout', false],
  ['#top', false],
  ['//elsewhere.test', false],
  ['http:/logout', false],
  ['https://app.kestrova.test/help', true],
  ['mailto:ann@example.com', true],
  ['tel:5550100', true],
])('a member’s link to %s opens outside the app: %s', (address, opens) => {
  // Spying again on the same method yields the same spy, so the calls of earlier rows are cleared.
  // The mock also keeps the click from opening a real window.
  const open = vi.spyOn(window, 'open').mockClear().mockReturnValue(null)
  const link = show(`<a href="${address}">here</a>`, undefined, true).querySelector('a')
  link?.click()
  expect(!!link).toBe(opens)
  expect(open.mock.calls.map(([opened]) => opened)).toEqual(opens ? [address] : [])
})
