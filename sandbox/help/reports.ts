/*
 * Sample help for the report pages and for two file sync settings, one question a panel. Several
 * of the answers explain why figures are missing or how people are counted.
 */
import { brief, type Help } from './sample'

/**
 * The thresholds are plain words in these texts, not values taken from a shared constant, so they
 * have to change by hand along with the rules they describe. By the text on activities, filters
 * that leave out three people hide the figures, while filters that leave out nobody or five do
 * not, as long as five people remain. By the text on surveys, 9 people who answered show nothing,
 * 19 show the results of ten, and 20 show those of twenty.
 */
export const help: Help = {
  'report-activities': brief(
    'Activities Report',
    'Why do I sometimes see no figures?',
    'Figures show only when they describe at least five people, and when your filters leave out nobody or at least five: else a second report would tell what is theirs. Several tags mean those who have all of them, so try fewer tags or a longer range.',
  ),
  'report-rewards': brief(
    'Rewards Report',
    'Which date should I group by?',
    '“Date Earned” is the day of the activity, and “Date Reported” the day on which we learned of it. “Date Paid” shows payments and mall orders instead.',
  ),
  'report-challenges': brief(
    'Challenges Report',
    'What does this list hold?',
    'Every challenge of your organization, with how many were invited and took part. Requirements have a report of their own.',
  ),
  'report-events': brief(
    'Events Report',
    'How do registrations and reservations differ?',
    'People register for an event once, and may then reserve a place at one or more of its times.',
  ),
  'report-surveys': brief(
    'Surveys Report',
    'Why does a survey show no charts?',
    'Results show once ten different people have answered, and grow by ten people at a time, so that nobody’s answers can be told apart. Free texts and pictures are never shown.',
  ),
  'report-biometrics': brief(
    'Biometrics',
    'Who is counted?',
    'Each person once, with the latest value in the date range. A chart or a year shows no values if it has fewer than five people, or if your filters leave out only one to four. Try fewer filters, or a longer range to see more years.',
  ),
  'report-assessments': brief(
    'Assessments',
    'How do I see how answers change?',
    'Open an assessment that people answer again and again. Each question shows their latest answers, and beside them each month in which ten or more answered.',
  ),
  'kestrovaadmin-biometricfilepref': brief(
    'Biometric File Sync',
    'Which files does a row hold for?',
    'Those that a laboratory sends for this organization and whose name fits its pattern. A star stands for any text.',
  ),
  'kestrovaadmin-activityfilepref': brief(
    'Activity File Sync',
    'Which files does a row hold for?',
    'Those of this organization whose name fits its pattern. A star stands for any text.',
  ),
}
