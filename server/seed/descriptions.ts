/** What the observation forms offer for each kind and severity. */
const offered = {
  'Unsafe Act': {
    High: [
      'Working at height without a harness',
      'Entering a confined space without a permit',
      'Working on live equipment without isolation',
    ],
    Medium: ['Bypassing a machine guard', 'Using a damaged ladder', 'Lifting without a signalman'],
    Low: ['Not wearing safety glasses', 'Using a mobile phone while walking', 'Leaving tools on a walkway'],
  },
  'Unsafe Condition': {
    High: ['Missing handrail on a platform', 'Gas smell near a pipe joint', 'Exposed live cable'],
    Medium: ['Oil on the floor', 'Blocked emergency exit', 'Machine guard missing'],
    Low: ['Poor lighting', 'Faded floor marking', 'Waste bin overflowing'],
  },
};

/**
 * Ids count through the table in its written order: Unsafe Act has 1 to 9, and Unsafe Condition
 * starts at 10 with the missing handrail. Observations may store such an id in place of the text,
 * so a row put in between shifts the ids of all rows after it.
 */
export const descriptions = Object.entries(offered)
  .flatMap(([what_happned, severities]) =>
    Object.entries(severities).flatMap(([severity, texts]) =>
      texts.map((description) => ({ what_happned, severity, description })),
    ),
  )
  .map((row, i) => ({ id: i + 1, ...row }));
