/** For notes that outlast the page. A phone may close the app at any time; in a browser each tab has its own. */
export const outlasting = () => (Environment.purpose === 'mobile' ? localStorage : sessionStorage)
