/*
 * Registers the company's products hub and a screen for each product page below it. The hub and
 * the rewards page have controllers, imported when their loaders are called; the other pages are
 * registered with a template alone.
 */
import { AbstractController } from '#framework/components'

export class Products extends AbstractController {
  static moduleName = 'kestrova.controllers.products'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['web']

  override register() {
    this.module()
      .controller('CompanyProductsCtrl', () => import('./Products/CompanyProductsCtrl'))
      .controller('ProductRewardsCtrl', () => import('./Products/ProductRewardsCtrl'))

    // The product pages extend this state name. The hub's `viewEnter` handler and the entries in
    // `products` rely on the same prefix, so renaming it means changing them too.
    this.registerScreen('app.companysettings.products', {
      templateUrl: 'Templates/companysettings_products',
      controller: 'CompanyProductsCtrl',
    })
    this.registerScreen('app.companysettings.products.rewards', {
      templateUrl: 'Templates/companysettings_products_rewards',
      controller: 'ProductRewardsCtrl',
    })
    this.registerScreen('app.companysettings.products.requirements', { templateUrl: 'Templates/companysettings_products_requirements' })
    this.registerScreen('app.companysettings.products.challenges', { templateUrl: 'Templates/companysettings_products_challenges' })
    this.registerScreen('app.companysettings.products.goals', { templateUrl: 'Templates/companysettings_products_goals' })
    this.registerScreen('app.companysettings.products.events', { templateUrl: 'Templates/companysettings_products_events' })
    this.registerScreen('app.companysettings.products.surveys', { templateUrl: 'Templates/companysettings_products_surveys' })
    // State and template differ in name here: the product's entry links to `myhealth`, while the
    // template is called `healthcard`. Changing one does not call for changing the other.
    this.registerScreen('app.companysettings.products.myhealth', { templateUrl: 'Templates/companysettings_products_healthcard' })
    this.registerScreen('app.companysettings.products.learn', { templateUrl: 'Templates/companysettings_products_learn' })
    this.registerScreen('app.companysettings.products.corporaterates', { templateUrl: 'Templates/companysettings_products_corporaterates' })
  }
}
