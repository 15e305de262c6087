globalThis.Environment = { purpose: 'test', isMobile: false }

// jsdom knows the element, but not how to open it.
HTMLDialogElement.prototype.showModal ??= function () {
  this.open = true
}
HTMLDialogElement.prototype.close ??= function () {
  this.open = false
}
