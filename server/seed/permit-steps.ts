import type { Endpoint } from '../../src/app/core/wire/endpoints';
import { typeOf } from '../../src/app/eptw/permit';
import type { StepName } from '../../src/app/eptw/steps';
import type { Fields } from '../call';
import type { Employee } from '../people';
import type { Permit } from '../permits';
import { personId, type Who } from './organisations';
import { questionsOf } from './permit-questions';

/** Somebody at work on a permit, with ways to send requests in their name. */
export interface Visit {
  caller: Employee;
  now: string;
  permit: Permit;
  /** Whether the work needs an isolator */
  isolator: boolean;
  ask: (path: Endpoint, record: Fields) => void;
  upload: (path: Endpoint, texts?: Fields, files?: string[]) => void;
}

interface Step {
  /** Who takes it; where nobody is named, the initiator */
  by?: Who;
  take: (visit: Visit) => void;
}

/** Answers to the question of each set that asks for words */
const words: Record<number, string> = {
  1: 'The shift engineer',
  2: '20.9 %',
  3: 'Feeder 4',
  4: 'The control room',
};

function answer({ permit, ask }: Visit, question_for: number): void {
  const questions = questionsOf(Number(permit.checklist_id), question_for, (name) => `/uploads/${name}`);
  for (const { id, question_type, option_a, options } of questions) {
    ask('eptw/checklist/response/save', {
      question_for,
      question_ref_id: id,
      selected_options: option_a,
      input_answer: question_type === 2 ? words[question_for] : '',
      check_options: options && options.split(',').map((option, i) => ({ [option]: i < 2 })),
    });
  }
}

const lockOut = ({ ask }: Visit, question_for: number, type: string, record: Fields) =>
  ask('eptw/loto_sequence/response/save', { question_for, type, is_loto_required: '1', ...record });

const position = { latitude: 22.3462, longitude: 82.6951, response_lat_long: '22.3462-82.6951' };

const respond = (visit: Visit, question_for: number, comment: Fields) => {
  answer(visit, question_for);
  visit.ask('eptw/issuer/resp/save', { question_for, ...comment, ...position });
};

/** What the sample people say at each step, in the order of the steps and as the app sends it. */
export const sampleSteps: Partial<Record<StepName, Step>> = {
  custodian: {
    by: 'plantadmin',
    take({ permit, ask, upload }) {
      const idOf = (who: Who) => personId(permit.organization_ref_id, who);
      const { isGasTested, place } = typeOf(permit);
      if (place === 'CSE Location')
        ask('eptw/custodian/update', { updateId: permit.id, cse_id: 31111, cse_no: '1' });
      ask('eptw/assign/save', {
        id: permit.id,
        checklist_ref_id: 301,
        date_time: permit.date_time,
        issuer_id: idOf('superadmin'),
        trainer_id: idOf('safety'),
        gastester_id: isGasTested ? idOf('areahead2') : '',
        protection_required: {
          helmet: 1,
          safety_shoe: 1,
          safety_gloves: 1,
          others: 1,
          others_equip: 'Dust mask',
        },
        custodian_lat_long: position.response_lat_long,
      });
      upload('users/eptw/signature/image');
    },
  },
  issuer: {
    by: 'superadmin',
    take(visit) {
      const { permit, ask, upload } = visit;
      const { hasRescuePlan, isElectrical } = typeOf(permit);
      if (hasRescuePlan) {
        const contacts = ['9812300001', '9812300002', '9812300003', '9812300004', '9812300005', '9812300006'];
        ask('eptw/issuer/rescue', { is_rescue_required: '1' });
        upload('users/eptw/upload/rescue_docs', { rescue_contact_no: JSON.stringify(contacts) }, [
          'certificate.pdf',
        ]);
        upload('users/eptw/prepared_signature', {
          prepared_by_name: 'Leela Bhat',
          prepared_designations: 'Safety engineer',
        });
        upload('users/eptw/review_signature', {
          review_by_name: 'Omar Sait',
          review_designations: 'Shift in charge',
        });
      }
      if (isElectrical) {
        lockOut(visit, 1, 'protection', {
          individual_equipment: JSON.stringify({ helmet: 1, gloves: 1, gas_mask: 0 }),
        });
        ['NA', 'Yes', visit.isolator ? 'Yes' : 'No', 'Yes'].forEach((selected_options, i) =>
          lockOut(visit, 1, 'desc', { question_ref_id: i + 1, selected_options }),
        );
        ask('eptw/isolator_required', {
          isolator: visit.isolator ? '3' : '4',
          isolator_id: visit.isolator ? personId(permit.organization_ref_id, 'areahead') : '',
        });
      }
      respond(visit, 1, { issuer_comment: 'Work is safe to initiate', hira_no: 'H-12' });
      upload('users/issuer/signature/image');
    },
  },
  acceptance: {
    take({ ask, upload }) {
      const form_type = 'Confirm Acceptance';
      ask('eptw/initiator/review', { form_type, initiator_comment: 'Explained to my team', ...position });
      upload('users/initiator/signature/image', { form_type });
    },
  },
  talk: {
    by: 'safety',
    take({ permit, ask, upload }) {
      const items = { electric: 5, hazardous_substance: 8 };
      for (const [type, count] of Object.entries(items)) {
        for (let question_ref_id = 1; question_ref_id <= count; question_ref_id++) {
          const selected_option = question_ref_id === 3 ? 'NA' : 'Yes';
          ask('eptw/toolkit/response/save', { type, question_ref_id, selected_option });
        }
      }
      ask('eptw/toolkit/checklist/save', {
        job_description: permit.description,
        control_measure: 'Barriers, a watchman and a radio',
        major_hazards: JSON.stringify({ electricity: true, work_at_heigth: true, hot_work: false }),
        selected_question: JSON.stringify({ electric: 1, hazard: 1, noise: 2 }),
        signer_name: JSON.stringify([{ signer_name: 'Bala Kumar' }, { signer_name: 'Ismail Khan' }]),
        toolkit_checklist_comment: JSON.stringify([{ comment: 'Understood' }, { comment: 'No questions' }]),
      });
      upload('users/toolkit_sign/signature/image', {}, ['signature.svg', 'signature.svg']);
    },
  },
  talkReview: {
    take({ upload }) {
      upload('users/initiator/toolkit/signature', {
        initiator_toolkit_signer_name: 'Bala Kumar',
        initiator_toolkit_comment: 'The crew follows the instructions',
      });
    },
  },
  gasTest: {
    by: 'areahead2',
    take(visit) {
      respond(visit, 2, { gas_tester_comment: 'No gas found' });
      visit.upload('users/gas_tester/signature/image');
    },
  },
  isolation: {
    by: 'areahead',
    take(visit) {
      for (let question_ref_id = 1; question_ref_id <= 12; question_ref_id++) {
        lockOut(visit, 3, 'loto', { question_ref_id, selected_options: 'Yes' });
      }
      lockOut(visit, 3, 'loto', { question_ref_id: 1, remarks: 'Breaker 4 racked out' });
      lockOut(visit, 3, 'protection', {
        control_device: JSON.stringify([
          { control_device: 'Electrical', feeder_no: 'Feeder 4', loto_no: 'L-17' },
        ]),
      });
      respond(visit, 3, { isolator_comment: 'Isolated and tested before touch' });
      visit.upload('users/isolator/signature/image', { permit_user_type: '3' });
    },
  },
  completion: {
    take({ ask, upload }) {
      const form_type = 'Completion by Initiator';
      ask('eptw/initiator/review', { form_type, initiator_comment: 'The work is completed' });
      upload('users/initiator/signature/image', { form_type });
    },
  },
  restoration: {
    by: 'areahead',
    take(visit) {
      respond(visit, 4, { isolator_energy_comment: 'Safe to restore energy' });
      visit.upload('users/isolator/signature/image', { permit_user_type: '4' });
    },
  },
  closing: {
    by: 'superadmin',
    take({ ask, upload }) {
      ask('eptw/close', {
        closeDescription: 'The site has been checked',
        closure_lat_long: position.response_lat_long,
      });
      upload('users/closure/signature/image');
    },
  },
};
