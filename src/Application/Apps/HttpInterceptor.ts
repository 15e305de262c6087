import { openPageAnew } from '#app/Services/Forms/keepEntries'
import { consequences } from '#app/Services/MobileUnifyAPI/failures'
import { on } from '#framework/events'
import { get, interceptors, type HttpInterceptor as Interceptor } from '#framework/http'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { deviceInformation } from '#platform/device'
import { reportError } from '#platform/monitoring'

const mostRepetitions = 3
const pause = 1000

/** Templates are known by their place under this root, whichever way a screen names them. */
const templateRoot = 'jsapp/src/'
const templateSuffix = '.vue'
const templateFolders = { '/js/apps/kestrova/partials/': 'Partials/', '/js/apps/kestrova/templates/': 'Templates/' }

export class HttpInterceptor {
  /** One count for all files: what one uses up is left less for the others. */
  private repetitions = 0

  readonly httpInterceptor: Interceptor = {
    request: (config) => ({ ...config, url: placeOf(config.url) }),
    requestError: (failure) => Promise.reject(failure),
    response: (response) => response,
    responseError: async (failure) => {
      if (failure.status === -1 && this.repetitions < mostRepetitions) {
        this.repetitions++
        await new Promise((resolve) => setTimeout(resolve, pause))
        return get(failure.config)
      }
      if (failure.status === -1) reportError('Request timed out after 3 attempts. Routing to error screen...')
      this.repetitions = 0
      throw failure
    },
  }
}

function placeOf(url: string) {
  if (url.startsWith(templateRoot) || !url.endsWith(templateSuffix)) return url
  const [prefix, folder] = Object.entries(templateFolders).find(([start]) => url.startsWith(start)) ?? ['', '']
  const place = folder + url.slice(prefix.length)
  return /^(Partials|Templates)/.test(place) ? templateRoot + place : place
}

declare module '#framework/modules' {
  interface Services {
    httpInterceptor: Interceptor
  }
}

export const createHttpInterceptor = () => new HttpInterceptor().httpInterceptor

/** The app's files pass through the interceptor; a screen whose code doesn't arrive leads where a failed call leads. */
export function interceptFiles() {
  interceptors.push(service('httpInterceptor'))
  on('screenMissing', ({ status, config, message }, path) => {
    // A newer version has taken the place of the one that runs: the page goes on with that.
    if (status === 404 && navigation.current.name) return void openPageAnew(path)
    consequences.failure({
      opt: status === -1 ? 'timeout' : 'error',
      msg: null,
      service: config.url,
      xhr: JSON.stringify({ status, message }),
      deviceInfo: deviceInformation() ?? null,
      allParams: '{}',
    })
  })
}
