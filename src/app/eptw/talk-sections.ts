/** One subject of a tool-box talk, with what is asked when the work touches it. */
interface TalkSection {
  type: string;
  /** The name under which it travels when it is answered with "Yes", where that is another one. */
  whenYes?: string;
  title: string;
  /** Numbered from 1 when they are sent. */
  items: readonly string[];
}

/** Said by whoever signs a talk or its review. */
export const DECLARATION = {
  english:
    'I have reviewed the instructions and followed up with my crew to verify the Process is being correctly implemented.',
  hindi: 'मैंने निर्देशों की समीक्षा की है और कर्मी दल के साथ यह सुनिश्चित किया है कि प्रक्रिया का सही ढंग से पालन हो रहा है।',
};

export const TALK_SECTIONS: readonly TalkSection[] = [
  {
    type: 'electric',
    title: 'Electrical विद्युत',
    items: [
      'Cables, plugs and sockets are undamaged केबल, प्लग और सॉकेट क्षतिग्रस्त नहीं हैं',
      'Tools are earthed or double insulated औज़ार अर्थ किए गए हैं या दोहरे इन्सुलेशन वाले हैं',
      'Power is taken through an earth leakage breaker बिजली अर्थ लीकेज ब्रेकर से ली गई है',
      'Cables are kept off wet floors and walkways केबल गीले फ़र्श और रास्तों से दूर रखे गए हैं',
      'Only authorised electricians work on panels पैनल पर केवल अधिकृत इलेक्ट्रीशियन काम करते हैं',
    ],
  },
  {
    type: 'hazardous_substance',
    whenYes: 'hazard',
    title: 'Hazardous Substance खतरनाक पदार्थ',
    items: [
      'Safety data sheets are at hand and explained सुरक्षा डेटा शीट उपलब्ध हैं और समझाई गई हैं',
      'Containers are closed and labelled पात्र बंद हैं और उन पर लेबल लगे हैं',
      'Only the quantity needed today is at the site स्थल पर केवल आज की आवश्यक मात्रा है',
      'Substances that react with each other are kept apart आपस में प्रतिक्रिया करने वाले पदार्थ अलग रखे गए हैं',
      'Gloves and goggles suit the substance दस्ताने और चश्मे पदार्थ के अनुकूल हैं',
      'Eye wash and shower are near and working आई वॉश और शॉवर पास में हैं और चालू हैं',
      'Material to contain a spill is at hand रिसाव रोकने की सामग्री उपलब्ध है',
      'Waste is collected in its own marked container कचरा अलग चिह्नित पात्र में एकत्र किया जाता है',
    ],
  },
  {
    type: 'general',
    title: 'General Lighting सामान्य प्रकाश व्यवस्था',
    items: [
      'The place of work is well lit कार्यस्थल पर पर्याप्त रोशनी है',
      'Ways to and from it are lit आने-जाने के रास्तों पर रोशनी है',
      'Stairs and edges can be seen clearly सीढ़ियाँ और किनारे साफ़ दिखाई देते हैं',
      'Lamps do not dazzle anybody बत्तियाँ किसी की आँखों में नहीं चुभतीं',
      'Lamps are guarded against breaking बत्तियों पर टूटने से बचाव की जाली लगी है',
      'Hand lamps run on low voltage हैंड लैंप कम वोल्टेज पर चलते हैं',
      'Emergency lights have been tested आपातकालीन बत्तियों की जाँच की गई है',
      'Torches are at hand for a power failure बिजली जाने पर टॉर्च उपलब्ध हैं',
      'Lamps near flammable material are flameproof ज्वलनशील सामग्री के पास की बत्तियाँ फ्लेमप्रूफ हैं',
    ],
  },
  {
    type: 'fire',
    title: 'Fire & Emergency आग और आपातकाल',
    items: [
      'Extinguishers of the right kind are within reach सही प्रकार के अग्निशामक पहुँच में हैं',
      'Everybody knows how to raise the alarm सभी जानते हैं कि अलार्म कैसे बजाना है',
      'Emergency exits are free आपातकालीन निकास खुले हैं',
      'The assembly point is known to all एकत्र होने का स्थान सभी को पता है',
      'Emergency numbers are displayed आपातकालीन नंबर प्रदर्शित हैं',
    ],
  },
  {
    type: 'machinery',
    title: 'Machinery मशीनरी',
    items: [
      'Moving parts are guarded चलने वाले पुर्ज़ों पर गार्ड लगे हैं',
      'Emergency stops work and are within reach आपातकालीन स्टॉप चालू हैं और पहुँच में हैं',
      'Operators are trained and authorised चालक प्रशिक्षित और अधिकृत हैं',
      'Machines were inspected before use उपयोग से पहले मशीनों का निरीक्षण किया गया',
      'Lifting gear carries a valid test certificate लिफ्टिंग उपकरण का परीक्षण प्रमाणपत्र मान्य है',
      'Safe working loads are marked and kept सुरक्षित भार अंकित है और उसका पालन होता है',
      'Reversing alarms and horns work रिवर्स अलार्म और हॉर्न चालू हैं',
      'Nobody stands under a lifted load उठाए गए भार के नीचे कोई खड़ा नहीं होता',
      'Loose clothing and jewellery are taken off ढीले कपड़े और गहने उतार दिए गए हैं',
      'Machines are switched off and locked for cleaning and repair सफ़ाई और मरम्मत के लिए मशीनें बंद और लॉक की जाती हैं',
    ],
  },
  {
    type: 'noise',
    title: 'Noise शोर',
    items: [
      'Noisy areas are marked अधिक शोर वाले क्षेत्र चिह्नित हैं',
      'Ear protection is worn there वहाँ कान की सुरक्षा पहनी जाती है',
      'Signals for work in noise are agreed शोर में काम के लिए इशारे तय किए गए हैं',
    ],
  },
  {
    type: 'ppe',
    title: 'PPE व्यक्तिगत सुरक्षा उपकरण',
    items: [
      'Everybody wears helmet and safety shoes सभी हेलमेट और सुरक्षा जूते पहने हैं',
      'Eyes and face are protected where needed जहाँ आवश्यक है वहाँ आँखें और चेहरा सुरक्षित हैं',
      'Gloves suit the work दस्ताने काम के अनुकूल हैं',
      'Harnesses are inspected and anchored above हार्नेस की जाँच की गई है और वह ऊपर बाँधा गया है',
      'Damaged equipment has been replaced क्षतिग्रस्त उपकरण बदल दिए गए हैं',
    ],
  },
  {
    type: 'excavation',
    title: 'Excavation खुदाई',
    items: [
      'Buried cables and pipes have been located ज़मीन के नीचे के केबल और पाइप खोज लिए गए हैं',
      'The sides are sloped or shored किनारे ढलान वाले हैं या उन्हें सहारा दिया गया है',
      'Soil and vehicles are kept away from the edge मिट्टी और वाहन किनारे से दूर रखे गए हैं',
      'There is a safe way in and out अंदर जाने और बाहर आने का सुरक्षित रास्ता है',
    ],
  },
  {
    type: 'training',
    title: 'Training प्रशिक्षण',
    items: [
      'Everybody has had the site induction सभी को स्थल का प्रारंभिक प्रशिक्षण मिला है',
      'The crew is trained for this work कर्मी दल इस काम के लिए प्रशिक्षित है',
      'The method of work has been explained काम करने का तरीका समझाया गया है',
      'A trained first-aider is present प्रशिक्षित प्राथमिक चिकित्सक उपस्थित है',
    ],
  },
  {
    type: 'signs',
    title: 'Signs संकेत',
    items: [
      'Warning signs stand where they are needed चेतावनी संकेत सही जगह पर लगे हैं',
      'They can be read and are understood by all वे पढ़े जा सकते हैं और सभी उन्हें समझते हैं',
      'Signs that no longer apply are removed जो संकेत अब लागू नहीं हैं वे हटा दिए गए हैं',
    ],
  },
  {
    type: 'housekeeping',
    title: 'Housekeeping & Orderliness साफ़-सफ़ाई और व्यवस्था',
    items: [
      'Walkways are clear and dry रास्ते साफ़ और सूखे हैं',
      'Material is stacked safely सामग्री सुरक्षित ढंग से रखी गई है',
      'Waste is removed every day कचरा हर दिन हटाया जाता है',
    ],
  },
  {
    type: 'ladders',
    title: 'Ladders सीढ़ियाँ',
    items: [
      'Ladders are undamaged and stand firmly सीढ़ियाँ क्षतिग्रस्त नहीं हैं और मज़बूती से टिकी हैं',
      'They are tied and reach 1 m above the landing वे बंधी हैं और उतरने के स्थान से 1 मीटर ऊपर तक जाती हैं',
    ],
  },
  {
    type: 'work_benches',
    title: 'Work Benches कार्य मेज़',
    items: [
      'Benches are stable and level मेज़ें स्थिर और समतल हैं',
      'Work pieces are clamped काम के टुकड़े क्लैंप से कसे गए हैं',
      'Tools have their own place औज़ारों के लिए निश्चित जगह है',
      'There is room to move around them उनके आसपास चलने की जगह है',
    ],
  },
  {
    type: 'gas',
    title: 'Gas Bottles गैस सिलेंडर',
    items: [
      'Bottles stand upright and are chained सिलेंडर सीधे खड़े हैं और ज़ंजीर से बंधे हैं',
      'Flashback arrestors are fitted फ्लैशबैक अरेस्टर लगे हैं',
      'Hoses and gauges are undamaged होज़ और गेज क्षतिग्रस्त नहीं हैं',
      'Caps are on when bottles are moved or stored ले जाते या रखते समय सिलेंडर पर कैप लगे रहते हैं',
    ],
  },
  {
    type: 'scaffolding',
    title: 'Scaffolding मचान',
    items: [
      'It was inspected and carries a tag निरीक्षण हो चुका है और टैग लगा है',
      'Its base is firm and it is tied to the structure आधार मज़बूत है और मचान संरचना से बंधा है',
      'Platforms are fully boarded प्लेटफ़ॉर्म पर पूरे तख्ते लगे हैं',
      'Guard rails and toe boards are in place गार्ड रेल और टो बोर्ड लगे हैं',
      'There is a safe ladder to each platform हर प्लेटफ़ॉर्म तक सुरक्षित सीढ़ी है',
    ],
  },
  {
    type: 'confined_space',
    title: 'Confined Space सीमित स्थान',
    items: [
      'The air has been tested and is ventilated हवा की जाँच की गई है और वेंटिलेशन चालू है',
      'An attendant stays outside all the time एक सहायक हर समय बाहर रहता है',
      'Means of rescue are ready at the entrance बचाव के साधन प्रवेश द्वार पर तैयार हैं',
    ],
  },
  {
    type: 'barricade',
    title: 'Barricade',
    items: ['The area of work is closed off कार्य क्षेत्र को घेर दिया गया है'],
  },
  {
    type: 'health',
    title: 'Health Well being स्वास्थ्य और कुशलता',
    items: ['Everybody feels fit for work today आज सभी काम करने के लिए स्वस्थ महसूस कर रहे हैं'],
  },
];
