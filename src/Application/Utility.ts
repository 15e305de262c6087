/*
 * Gathers functions from the modules under `Utility` into one object, so that callers reach them
 * all through `utility`. Each field holds the imported function itself, with no wrapper, so
 * arguments, results and edge cases are decided in its own module. A changed signature there
 * therefore changes what callers of the field get.
 */
import { indefiniteArticle } from './Utility/article'
import { getConfigByChartType } from './Utility/charts'
import { getDate, getDateStringForInput, getDateStringFromInput, getShortDate } from './Utility/dates'
import * as lists from './Utility/lists'
import * as numbers from './Utility/numbers'
import { deleteCookie, getCookie, getParameterByName, setCookie } from './Utility/page'
import { getDistance, getGoogleMapsStyle, getGoogleMapsURL, isGoogleLoaded } from './Utility/places'
import { deleteObjectMethods, isEmpty, setS3UploaderParams } from './Utility/records'
import { error, isAndroid, log } from './Utility/reports'
import * as texts from './Utility/texts'
import * as validation from './Utility/validation'
import { versionCompare } from './Utility/versions'

/** The routines that everybody shares, under the names by which the app and its pages call them. */
export class Utility {
  Log = log
  Error = error
  UniqueArray = lists.uniqueArray
  CountUniqueInArray = lists.countUniqueInArray
  ArrayCountValues = lists.arrayCountValues
  /**
   * Sorts the caller's own array: [3, 1, 2] gives 2 and is left as [1, 2, 3]. Pass a copy where
   * the order matters.
   */
  ArrayMedian = lists.arrayMedian
  NiceList = lists.niceList
  GetDistance = getDistance
  GroupBy = lists.groupBy
  GetShortDate = getShortDate
  GetDate = getDate
  GetDateStringForInput = getDateStringForInput
  GetDateStringFromInput = getDateStringFromInput
  GetParameterByName = getParameterByName
  IsGoogleLoaded = isGoogleLoaded
  GetGoogleMapsURL = getGoogleMapsURL
  GetGoogleMapsStyle = getGoogleMapsStyle
  GetCookie = getCookie
  SetCookie = setCookie
  DeleteCookie = deleteCookie
  GenerateAlphaNumericString = texts.generateAlphaNumericString
  /**
   * Drops the fraction from 100 up, so 12345.5 gives "12,345". Exactly 1,000,000 is still written
   * out; only larger values turn into millions.
   */
  CleanLongNumber = numbers.cleanLongNumber
  StripNonNumeric = texts.stripNonNumeric
  IsAndroid = isAndroid
  ValidateEmail = validation.validateEmail
  ValidateEmailsCSV = validation.validateEmailsCSV
  ValidateURL = validation.validateURL
  ValidateRoutingNumber = validation.validateRoutingNumber
  /**
   * A `value` of null also matches a record that lacks the property, because undefined == null.
   */
  DoesPropertyValueExistInArrayOfObjects = lists.doesPropertyValueExistInArrayOfObjects
  TitleCase = texts.titleCase
  capitalizeFirstLetter = texts.capitalizeFirstLetter
  IndefiniteArticle = indefiniteArticle
  HasDecimal = numbers.hasDecimal
  GetShortFormattedAmount = numbers.getShortFormattedAmount
  /**
   * Singular or plural is chosen after rounding: 1.004 at two decimals becomes "1.00" and takes
   * the singular.
   */
  FormatFromBaseUnit = numbers.formatFromBaseUnit
  GetFormattedAmount = numbers.getFormattedAmount
  VersionCompare = versionCompare
  EscapeHTML = texts.escapeHTML
  deleteObjectMethods = deleteObjectMethods
  getConfigByChartType = getConfigByChartType
  IsEmpty = isEmpty
  SetS3UploaderParams = setS3UploaderParams
}

export const utility = new Utility()
