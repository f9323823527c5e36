/** How far a checklist has come, by its percentage. */
export function getCurrentStatus(percent: number | string): 'Completed' | 'In Progress' | 'Pending' {
  const done = Number(percent);
  if (done === 100) return 'Completed';
  return done > 0 && done < 100 ? 'In Progress' : 'Pending';
}
