/*
 * Works out what a member is told about recording an activity and about the places where
 * attendance counts. `recordingOf` picks the allowed ways from the fixed list of `methodsFor` and
 * words them as list items or as one full sentence. `restrictionsOf` brings the separate greylists
 * of an entry into one shape, a kind with its places. Both read the entry without changing it and
 * return data for drawing.
 */
import type { ExtraDictionary } from '#contract/Help'
import type { ExplainedIPAT, GreylistEntry, RecordingMethods } from '#contract/Plan'
import { indefiniteArticle } from '#app/Services/UIKit/filters'

export const qrHelp = { data: 'recording-qr', extra: { AppQRCodeID: 29 } }

interface Method {
  /**
   * Names the property of the entry that switches this way on, so the table below needs no code of
   * its own for each way.
   */
  flag: keyof RecordingMethods
  /** As one of several, and as the only one. */
  line: string
  sentence: string
  help?: { data: string; extra?: ExtraDictionary }
}

/**
 * The order of this table is the order in which the ways are shown. It is built anew for each
 * entry because the upload texts contain its `DocName`.
 */
function methodsFor({ DocName }: ExplainedIPAT): Method[] {
  // For what members do themselves: `how` completes the common opening, so it starts in lower
  // case, while `line` stands alone and starts with a capital.
  const byMember = (flag: Method['flag'], line: string, how: string, help: Method['help']) => ({
    flag,
    line,
    sentence: `To earn credit for this activity ${how}`,
    help,
  })
  // An empty `DocName` falls back to 'document'. The text ends in a colon, so the criteria have to
  // be drawn right after it.
  const document = `${indefiniteArticle(DocName || 'document')} that matches the following criteria:`
  const automatic = 'This activity will be reported automatically'
  const granted = 'Your company administrator can grant you credit'
  return [
    byMember('AllowDeviceReportActivity', 'Use an app or device to track it', 'use an app or device to track it', {
      data: 'recording-appsdevices',
    }),
    byMember(
      'AllowGeoLocateActivity',
      "Report this activity using your smartphone's geolocation",
      "report the activity using your smartphone's geolocation",
      {
        data: 'recording-geolocation',
      },
    ),
    byMember(
      'AllowQRCodeActivity',
      "Use your smartphone's camera to scan a QR code",
      "use your smartphone's camera to scan a QR code",
      qrHelp,
    ),
    byMember('AllowSelfReportedActivity', 'Manually report it', 'you can manually report it', { data: 'recording-selfreport' }),
    byMember('AllowDocUploadActivity', `Upload ${document}`, `upload ${document}`, { data: 'recording-doc' }),
    {
      flag: 'AllowAdminReportedActivity',
      line: granted,
      sentence: `${granted} for this activity`,
      help: { data: 'recording-adminreport' },
    },
    { flag: 'AllowThirdPartyReportedActivity', line: automatic, sentence: automatic, help: { data: 'recording-thirdpartyreport' } },
    { flag: 'AllowSystemReportedActivity', line: 'This activity will also be reported automatically', sentence: automatic },
  ]
}

/** How an entry may be recorded. Members read of an administrator's grant only where there is no other way; peers count, but have no line. */
export function recordingOf(entry: ExplainedIPAT, isStaff: boolean) {
  const allowed = methodsFor(entry).filter(({ flag }) => entry[flag])
  // Staff see the administrator's grant beside the other ways; for members it is taken out here
  // and may come back two steps below.
  const listed = allowed.filter(({ flag }) => isStaff || flag !== 'AllowAdminReportedActivity')
  // A peer's report counts towards a list though it has no text. With self-reporting and peers, 1
  // + 1 > 1 makes a list whose single line is 'Manually report it', not the full sentence, which
  // would read as if there were no other way.
  const isList = listed.length + (entry.AllowPeerReportedActivity ? 1 : 0) > 1
  // `listed` is empty for a member when the administrator's grant is the one method allowed;
  // `allowed` then brings it back as a sentence. If nothing is allowed, both are empty and so is
  // the result.
  const methods = listed.length ? listed : allowed
  return { isList, methods: methods.map(({ flag, line, sentence, help }) => ({ flag, help, text: isList ? line : sentence })) }
}

/**
 * A kind is not unique in the result: 'categories' can come twice, so it won't do as a key.
 */
export interface Restriction {
  kind: 'categories' | 'refused' | 'qr' | 'only'
  places: GreylistEntry[]
}

/** Where attendance counts, and where it doesn't. */
export function restrictionsOf(entry: ExplainedIPAT): Restriction[] {
  // Joins lists in the order given and takes a missing one as empty.
  const all = (...lists: (GreylistEntry[] | undefined)[]) => lists.flatMap((list) => list ?? [])
  const categories = (list?: GreylistEntry[]) => all(list).map(({ Text, Allowed }) => ({ Text, Allowed }))
  // Refused places get `Allowed: false` and QR places `Allowed: true`, whatever the entry says, on
  // copies that leave the plan's own objects alone. Categories keep their own value, and the
  // places of 'only' are passed on as they are.
  const restrictions: Restriction[] = [
    { kind: 'categories', places: categories(entry.GreylistCategories) },
    { kind: 'refused', places: all(entry.GreylistGroups, entry.GreylistLocations).map((place) => ({ ...place, Allowed: false })) },
    { kind: 'qr', places: all(entry.GreylistLocationsQR).map((place) => ({ ...place, Allowed: true })) },
    { kind: 'categories', places: categories(entry.GreylistCategoriesOnlyAllow) },
    { kind: 'only', places: all(entry.GreylistGroupsOnlyAllow, entry.GreylistLocationsOnlyAllow) },
  ]
  // An entry without greylists gives an empty array, and a kind without places is not drawn as a
  // bare heading.
  return restrictions.filter(({ places }) => places.length)
}
