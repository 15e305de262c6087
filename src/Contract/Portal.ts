declare module './endpoints' {
  interface Endpoints {
    /** The answer from 1 to 10 to how likely the person is to recommend the brand. */
    'Portal\\AnswerNPS': { params: { score: number }; payload: object }
    /** Texts the download link of the brand's app; the number is in international form. */
    'Portal\\SendAppLink': { params: { phoneNumber: string; employerID?: number }; payload: object }
  }
}

export {}
