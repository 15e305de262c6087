/*
 * Prepares the phone's frame for each page: it closes the side menu, refreshes the check-in icon,
 * pulls health data, keeps the brand and measures the screen. The results go to root, where the
 * frame can read them. SetupUX and SetupMenu do nothing until the signed-in context is there,
 * whereas SetupMenuItems also works without it.
 */
import { nextTick } from 'vue'
import type { BrandRecord } from '#contract/Branding'
import { alertOnFailure } from '#app/Services/DevicesSyncMobile/HealthStores'
import { utility } from '#app/Utility'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { deviceInformation } from '#platform/device'
import { sideMenu } from './sideMenu'

declare module '#framework/root' {
  interface Root {
    isAndroid?: boolean
    /** The brand's record, as soon as one is at hand. */
    branding?: BrandRecord
    platform?: string
    screenWidth?: number
    screenHeight?: number
    /** The shorter side of the screen. */
    minwidth?: number
    /** The side menu's width. */
    menuwidth?: number
  }
}

/**
 * Finds a word anywhere in the path, so "login" matches /login// too.
 */
const pathHolds = (...words: string[]) => words.some((word) => navigation.current.path.includes(word))

export function SetupUX() {
  if (!root.RootData) return
  sideMenu.open = false
  root.isAndroid = utility.IsAndroid()
  service('GeoTrackerVexel').FixOpenCheckin(false)
  if (root.RootData.Individual && !pathHolds('login', 'inactive')) service('PageServ').BuildChromeIcons()
  if (!pathHolds('devices', 'login', 'logout')) pullHealthData()
}

function pullHealthData() {
  const appleHealth = service('HealthKit')
  const samsungHealth = service('SHealth')
  // A store that has errored out is not asked again. A failed pull from HealthKit passes silently,
  // while one from SHealth is told.
  if (!appleHealth.IsErroredOut()) appleHealth.Pull(() => {}, true, false, false)
  if (!samsungHealth.IsErroredOut()) samsungHealth.Pull(alertOnFailure('Samsung Health'), true, false, false, false)
}

export function SetupMenu() {
  if (!root.RootData?.Individual) return
  void keepBrand()
  SetupMenuItems()
}

/**
 * Runs beside the menu's set-up without holding it up. If no brand arrives, the one already on
 * root stays.
 */
async function keepBrand() {
  const brand = await service('Branding').Load()
  if (brand) root.branding = brand
}

/** Each page's set-up takes one mask down, and measures the menu by the way the device is held. */
export function SetupMenuItems() {
  void nextTick(() => {
    service('UI').HideMask()
    const { width, height } = window.screen
    const platform = deviceInformation()?.platform
    const minwidth = Math.min(width, height)
    Object.assign(root, { screenWidth: width, screenHeight: height, platform, minwidth })
    // The menu takes 85 or 80 percent of the shorter side, at most 335 pixels: an iOS width of 400
    // would give 340 and is cut to 335. On other platforms menuwidth is left as it was.
    const share = platform === 'ios' ? 0.85 : platform === 'android' ? 0.8 : undefined
    if (share) root.menuwidth = Math.min(minwidth * share, 335)
  })
}
