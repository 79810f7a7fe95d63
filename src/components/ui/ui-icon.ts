import { h, type FunctionalComponent } from 'vue'

const drawn = new Map<string, DocumentFragment>()

/** Lists show hundreds of icons, so each is parsed once and then cloned. */
function draw(markup: string) {
  let picture = drawn.get(markup)
  if (!picture) {
    picture = document.createRange().createContextualFragment(markup)
    drawn.set(markup, picture)
  }
  return picture.cloneNode(true)
}

/** An icon in the colour of the text around it: `import back from 'icon:chevron-left'`. */
const UiIcon: FunctionalComponent<{ icon: string }> = ({ icon }) =>
  h('span', {
    key: icon,
    class: 'ui-icon',
    'aria-hidden': 'true',
    onVnodeBeforeMount: ({ el }) => el?.append(draw(icon)),
  })
UiIcon.props = ['icon']

export default UiIcon
