// Installed apps need a worker; this one leaves every request and push alone.
for (const event of ['activate', 'fetch', 'push']) self.addEventListener(event, () => {})
