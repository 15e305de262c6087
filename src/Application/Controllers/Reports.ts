/*
 * Registers the report screens of the web app and the controllers behind them. Controllers are
 * registered by name with a function that imports them, and the screens refer to those names, so a
 * rename has to be made in both places. Two run blocks tie the requirement report to changes made
 * elsewhere.
 */
import { staleAfter } from '#app/Services/MobileUnifyAPI/staleAfter'
import { AbstractController } from '#framework/components'

export class Reports extends AbstractController {
  static moduleName = 'kestrova.controllers.reports'
  static requires = ['kestrova.controllers', 'kestrova.services']
  static apps = ['web']

  override register() {
    // The imports sit inside functions, so registering the module does not load the code of any
    // report. The `staleAfter` blocks name `Reports\GetRequirement` for two events, since changed
    // activities as well as changed challenges bear on that report; another event that affects it
    // needs a block of its own.
    this.module()
      .controller('ReportsActivitiesCtrl', () => import('./Reports/ReportsActivitiesCtrl'))
      .controller('ReportsRewardsCtrl', () => import('./Reports/ReportsRewardsCtrl'))
      .controller('ReportsChallengesCtrl', () => import('./Reports/ReportsChallengesCtrl'))
      .controller('ReportsEventsCtrl', () => import('./Reports/ReportsEventsCtrl'))
      .controller('ReportsSurveysCtrl', () => import('./Reports/ReportsSurveysCtrl'))
      .controller('ReportsHealthCardCtrl', () => import('./Reports/ReportsHealthCardCtrl'))
      .controller('ReportsApprovalsCtrl', () => import('./Reports/ReportsApprovalsCtrl'))
      .controller('ReportsIndividualsCtrl', () => import('./Reports/ReportsIndividualsCtrl'))
      .controller('ReportsDisbursementsCtrl', () => import('./Reports/ReportsDisbursementsCtrl'))
      .controller('ReportsRequirementsCtrl', () => import('./Reports/ReportsRequirementsCtrl'))
      .controller('ReportsRequirementCtrl', () => import('./Reports/ReportsRequirementCtrl'))
      .controller('ReportsCustomCtrl', () => import('./Reports/ReportsCustomCtrl'))
      .run(staleAfter('activitiesChanged', 'Reports\\GetRequirement'))
      .run(staleAfter('challengesChanged', 'Reports\\GetRequirement'))

    // `sticky` is set screen by screen, and a screen without it gets the default of
    // `registerScreen`. When adding a report, decide on it here, as nothing in the controller's
    // registration sets it.
    this.registerScreen('app.reports.activities', {
      templateUrl: 'Templates/reports_activities',
      controller: 'ReportsActivitiesCtrl',
      sticky: true,
    })
    this.registerScreen('app.reports.rewards', { templateUrl: 'Templates/reports_rewards', controller: 'ReportsRewardsCtrl', sticky: true })
    this.registerScreen('app.reports.challenges', {
      templateUrl: 'Templates/reports_challenges',
      controller: 'ReportsChallengesCtrl',
      sticky: true,
    })
    this.registerScreen('app.reports.events', { templateUrl: 'Templates/reports_events', controller: 'ReportsEventsCtrl', sticky: true })
    this.registerScreen('app.reports.surveys', { templateUrl: 'Templates/reports_surveys', controller: 'ReportsSurveysCtrl', sticky: true })
    // The singular state is a screen apart from `app.reports.surveys`, with its own template and
    // no controller named here.
    this.registerScreen('app.reports.survey', { templateUrl: 'Templates/reports_survey' })
    this.registerScreen('app.reports.healthcard', { templateUrl: 'Templates/reports_healthcard', controller: 'ReportsHealthCardCtrl' })
    this.registerScreen('app.reports.approvals', {
      templateUrl: 'Templates/reports_approvals',
      controller: 'ReportsApprovalsCtrl',
      sticky: true,
    })
    this.registerScreen('app.reports.individuals', {
      templateUrl: 'Templates/reports_individuals',
      controller: 'ReportsIndividualsCtrl',
      sticky: true,
    })
    this.registerScreen('app.reports.disbursements', {
      templateUrl: 'Templates/reports_disbursements',
      controller: 'ReportsDisbursementsCtrl',
      sticky: true,
    })
    this.registerScreen('app.reports.requirements', {
      templateUrl: 'Templates/reports_requirements',
      controller: 'ReportsRequirementsCtrl',
    })
    // Shows a single requirement, beside the list in `app.reports.requirements`. The controller
    // names differ by one letter, and so do the templates, so take care not to swap them.
    this.registerScreen('app.reports.requirement', { templateUrl: 'Templates/reports_requirement', controller: 'ReportsRequirementCtrl' })
    this.registerScreen('app.reports.custom', { templateUrl: 'Templates/reports_custom', controller: 'ReportsCustomCtrl' })
    this.registerScreen('app.reports.usage', { templateUrl: 'Templates/reports_usage', sticky: true })
    // Registered here with the reports, though its state name lies directly under `app` and not
    // under `app.reports`.
    this.registerScreen('app.corporate_rates', { templateUrl: 'Templates/corporate_rates' })
  }
}
