import type { Id } from '../core/identifiers';
import { settings } from '../core/settings';
import { iconOf } from '../ui/files/file-tiles';
import { type Answered, kindOf } from './questions';

const style = `
  p { margin: 12px 0; font-size: 16px; white-space: pre-wrap; overflow-wrap: anywhere }
  .report { padding: 0 16px; border: 2px solid #6b6a6a }
  h1 { color: #307268; text-align: center }
  .cards { display: grid; grid-template-columns: repeat(4, 1fr); gap: 8px }
  .card { height: 200px; overflow: hidden; border: 1px solid #d3d3d3; border-radius: 8px }
  .card img { width: 100%; height: 100%; object-fit: cover }`;

/** What somebody has answered to a checklist, as a page to print. */
export const reportDocument = (name: string, answered: readonly Answered[]) => `
  <style>${style}</style>
  <p style="text-align: right"><img src="assets/imgs/logo.png" width="80"></p>
  <div class="report">
    <h1 class="heading">${escaped(name)}</h1>
    ${answered.map((one, i) => heading(`${i + 1} . `, one.question.question) + linesOf(one)).join('')}
  </div>`;

function linesOf(answered: Answered): string {
  const { question, answer, pictures } = answered;
  const { description } = question;
  const recommendation = description ? heading('Recommendation : ', description) : '';
  const kind = kindOf(question);
  if (kind?.control === 'table') return recommendation + tableOf(answered);
  return [
    recommendation,
    kind?.held ? line(kind.label, answer ? answer[kind.held] : 'N/A') : '',
    line('Comments : ', answer?.comments || 'N/A'),
    picturesOf(pictures),
  ].join('');
}

function tableOf({ columns, responses }: Answered): string {
  if (!responses.length) return line('Answers: ', 'No response added');
  const parts = responses.map(({ file = [], ...cells }, i) => {
    const documents = file.filter(iconOf);
    return [
      heading(`Response ${i + 1}:`),
      ...columns.map((column, position) =>
        line(`${column.table_heading}: `, cells[position] ?? 'No response added'),
      ),
      picturesOf(file.filter((address) => !iconOf(address))),
      documents.length ? heading('Uploaded Documents :') : '',
      ...documents.map((address) => `<p><a href="${escaped(address)}">${escaped(address)}</a></p>`),
      '<div style="height: 5px"></div>',
    ].join('');
  });
  return heading('Answers: ') + parts.join('');
}

function picturesOf(addresses: readonly string[]): string {
  // Some stored answers name the folder alone.
  const pictures = addresses.filter((address) => address !== `${settings.NODE_URL}public/answer/`);
  if (!pictures.length) return '';
  const cards = pictures.map((address) => `<div class="card"><img src="${escaped(address)}"></div>`);
  return `${heading('Uploaded Images :')}<div class="cards">${cards.join('')}</div>`;
}

const line = (label: string, text?: Id | null) => `<p>${escaped(label)}${escaped(text)}</p>`;
/** Stays on the page of what it heads. */
const heading = (label: string, text?: Id | null) => line(label, text).replace('<p>', '<p class="heading">');

/** People type what they like: none of it is HTML. */
const escaped = (text?: Id | null) =>
  String(text ?? '').replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`);
