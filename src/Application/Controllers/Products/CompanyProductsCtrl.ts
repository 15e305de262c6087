import { on } from '#framework/events'
import { navigation } from '#framework/navigation'
import { provideHub } from './hub'
import { featuresetChangesGrid, featuresetsGrid } from './staffGrids'

/** Which user group has which product. A product's page takes the hub's place, and shares what it has loaded. */
export default function CompanyProductsCtrl() {
  const screen = {
    hub: provideHub(),
    FeaturesetsGrid: featuresetsGrid(),
    FeaturesetChangesGrid: featuresetChangesGrid(),
    get isInFront() {
      return navigation.current.name === 'app.companysettings.products'
    },
  }
  on('featureSetsChanged', () => screen.isInFront && screen.FeaturesetChangesGrid.refresh())
  return screen
}
