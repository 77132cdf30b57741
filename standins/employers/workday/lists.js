// Long lists, as searches show them: a few entries at a time.
const countries = Object.fromEntries(`Afghanistan +93; Albania +355; Algeria +213; Andorra +376; Angola +244; Argentina +54; Armenia +374; Australia +61; Austria +43; Azerbaijan +994;
  Bahamas +1; Bahrain +973; Bangladesh +880; Barbados +1; Belgium +32; Belize +501; Benin +229; Bolivia +591; Bosnia and Herzegovina +387; Botswana +267; Brazil +55; Bulgaria +359;
  Cambodia +855; Cameroon +237; Canada +1; Cape Verde +238; Chile +56; China +86; Colombia +57; Costa Rica +506; Croatia +385; Cuba +53; Cyprus +357; Czechia +420; Denmark +45; Ecuador +593;
  Egypt +20; El Salvador +503; Estonia +372; Ethiopia +251; Fiji +679; Finland +358; France +33; Georgia +995; Germany +49; Ghana +233; Greece +30; Guatemala +502; Haiti +509; Honduras +504;
  Hong Kong +852; Hungary +36; Iceland +354; India +91; Indonesia +62; Ireland +353; Israel +972; Italy +39; Jamaica +1; Japan +81; Jordan +962; Kazakhstan +7; Kenya +254; Kuwait +965;
  Latvia +371; Lebanon +961; Lithuania +370; Luxembourg +352; Malaysia +60; Malta +356; Mexico +52; Moldova +373; Monaco +377; Morocco +212; Mozambique +258; Namibia +264; Nepal +977;
  Netherlands +31; New Zealand +64; Nicaragua +505; Nigeria +234; Norway +47; Pakistan +92; Panama +507; Paraguay +595; Peru +51; Philippines +63; Poland +48; Portugal +351; Qatar +974;
  Romania +40; Saudi Arabia +966; Senegal +221; Serbia +381; Singapore +65; Slovakia +421; Slovenia +386; South Africa +27; South Korea +82; Spain +34; Sri Lanka +94; Sweden +46;
  Switzerland +41; Taiwan +886; Thailand +66; Tunisia +216; Turkey +90; Ukraine +380; United Arab Emirates +971; United Kingdom +44; United States of America +1; Uruguay +598;
  Venezuela +58; Vietnam +84; Zambia +260; Zimbabwe +263`.split(/;\s+/).map((line) => line.split(" +")).map(([name, code]) => [name, `+${code}`]));

const fieldsOfStudy = `Accounting; Acting; Actuarial Science; Agriculture; Anthropology; Applied Mathematics; Archaeology; Architecture; Art History; Astronomy; Biochemistry; Biology; Biomedical Engineering;
  Botany; Business; Business Administration; Chemical Engineering; Chemistry; Civil Engineering; Classics; Communications; Computer Engineering; Computer Science; Criminology; Data Science;
  Dentistry; Design; Ecology; Economics; Education; Electrical Engineering; Engineering; English; Environmental Science; Fashion; Film; Finance; Fine Arts; Food Science; Forestry; French;
  Genetics; Geography; Geology; German; Graphic Design; History; Hospitality; Human Resources; Industrial Engineering; Information Systems; International Relations; Journalism; Law; Linguistics;
  Literature; Logistics; Management; Marine Biology; Marketing; Materials Science; Mathematics; Mechanical Engineering; Medicine; Microbiology; Music; Neuroscience; Nursing; Nutrition;
  Other; Pharmacy; Philosophy; Physics; Political Science; Portuguese; Psychology; Public Health; Social Work; Sociology; Software Engineering; Spanish; Statistics; Theology; Tourism; Veterinary Medicine; Zoology`.split(/;\s+/);
