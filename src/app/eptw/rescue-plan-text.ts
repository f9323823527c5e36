import { Component } from '@angular/core';

/** Who does what when somebody has to be rescued. A permit keeps their numbers in this order (`rescue_contact_no`). */
export const RESCUE_DUTIES = [
  {
    who: 'Custodian / Building Manager',
    duty: 'Coordinates a prompt and orderly rescue, and reports the incident to the central team.',
  },
  {
    who: 'Shift -In charge /Security Control Room',
    duty: 'Activates the rescue team, and informs the building manager and the CRM at the same time.',
  },
  {
    who: 'Fire & Safety Team / Trained Person for Rescue OperationConfined Space',
    duty: 'Provides the complete rescue equipment and the tools that the class of the confined space, the operating procedures and the confined-space standard call for, and coordinates and carries out the rescue.',
  },
  {
    who: 'First Aider',
    duty: "Assesses the worker's health, gives first aid and, if needed, sends the worker to hospital.",
  },
  {
    who: 'Confined Space Entry Supervisor',
    duty: 'Tells engineering and the security control room that somebody is trapped in the confined space, and coordinates the rescue.',
  },
  {
    who: 'Attendant (CSE)',
    duty: 'Tells the emergency contact number or the control room that a person is trapped in the confined space.',
  },
];

/** The rescue plan that is the same for every permit. What stands between its tags follows the heading. */
@Component({
  selector: 'app-rescue-plan-text',
  template: `
    <h2>ANNEXURE – IV Rescue plan</h2>
    <ng-content />
    <h3>Objective</h3>
    <p>
      To bring a person who is hurt or trapped to safety quickly, and without putting the rescuers in danger.
      Everybody who works under this permit knows this plan before the work begins.
    </p>

    <h3>Possible Hazards in Confined Space:</h3>
    <ul>
      <li>Toxic atmosphere</li>
      <li>Oxygen deficiency</li>
      <li>Flammable or explosive atmosphere</li>
      <li>Flowing liquids or solids</li>
      <li>Excessive humidity</li>
      <li>Work at height</li>
      <li>Trip and slip</li>
      <li>Engulfment</li>
      <li>Insect bites</li>
    </ul>
    <p>
      <b>For suffocation:</b>
      Ventilate the space before and during the work, and keep measuring the oxygen. Below 19.5 % everybody
      leaves.
    </p>
    <p>
      <b>For toxic &amp; explosive gases: </b>
      Test for gas before entry and without a break afterwards. Keep sources of ignition away, and leave at
      the first alarm.
    </p>
    <p>
      <b>For Unconsciousness:</b>
      Call the rescue team. Nobody goes in without breathing apparatus and a lifeline: the air that felled one
      person fells the next.
    </p>
    <p>
      <b>For Fall Hazard:</b>
      Wear a full body harness that is tied to a sound anchor, and keep a tripod with a winch at the opening.
    </p>

    <h3><u>Initial Control Measure:</u></h3>
    <ol>
      <li>Isolate, lock and tag every source of energy, and every line that leads into the space.</li>
      <li>Clean, purge and ventilate the space.</li>
      <li>Test the air at the top, in the middle and at the bottom, and write the readings down.</li>
      <li>Post an attendant at the opening, who stays there and keeps a list of who is inside.</li>
      <li>Agree on how those inside and the attendant talk to each other, and try it out.</li>
      <li>
        <b>
          Keep the life-saving equipment ready at the opening: breathing apparatus, full body harness,
          lifeline, tripod with winch, gas detector, stretcher, first aid box, torch that is safe in explosive
          gas.
        </b>
      </li>
      <li>Make sure that the rescue team knows of the work and can be reached.</li>
    </ol>

    <h3>What if a person affected with the above said hazard?</h3>
    <p><b>Stay calm, raise the alarm, and go on in this order:</b></p>
    <ol>
      <li>The attendant stops the work and calls everybody out of the space.</li>
      <li>
        The attendant calls the emergency number and tells the place, what has happened, and how many are
        inside.
      </li>
      <li>The attendant stays at the opening, keeps talking to the person inside, and does not go in.</li>
      <li>Whoever wears a lifeline is pulled out from outside with the winch.</li>
      <li>The supervisor makes sure that all energy is off, and brings more fresh air into the space.</li>
      <li>The rescue team tests the air before anybody enters.</li>
      <li>Rescuers go in with breathing apparatus, harness and lifeline, and one of them stays outside.</li>
      <li>They bring the person out, with neck and back held still after a fall.</li>
      <li>The first aider looks after breathing and pulse, and begins resuscitation if they are missing.</li>
      <li>The ambulance takes the person to hospital, with word of the hazard.</li>
      <li>The space is closed and left as it is until the incident has been looked into.</li>
    </ol>

    <h3>Reference for Rescue Process –</h3>
    <ol>
      <li>Drawings of the area</li>
      <li>Description of the location</li>
      <li>Single-line diagram of the equipment</li>
      <li>This permit with its annexures and the job safety analysis</li>
    </ol>
  `,
  styles: `
    :host {
      display: block;
      line-height: 1.5;
    }

    h2 {
      margin: 0 0 8px;
      font-size: 1.25rem;
      font-weight: 700;
    }

    h3 {
      margin: 20px 0 8px;
      font-size: 1rem;
      font-weight: 650;
    }

    p,
    ul,
    ol {
      margin: 0 0 8px;
    }

    ul,
    ol {
      padding-inline-start: 1.75rem;
    }
  `,
})
export class RescuePlanText {}
