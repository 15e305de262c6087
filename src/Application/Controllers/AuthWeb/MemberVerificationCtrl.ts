import { settings } from '#settings'

/** The server's own page, which tells partners whether somebody is a member; the page's query goes along. */
export default function MemberVerificationCtrl() {
  return { iframeUrl: `${settings.apiOrigin}/trellan/handlers/member_verification.php${window.location.search}` }
}
