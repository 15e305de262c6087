globalThis.Environment = { purpose: 'test', isMobile: false }
