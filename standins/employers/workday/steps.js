// What the steps ask. `step.draw()` answers the widgets; a change of the country draws the name and address anew. Employers
// differ: those without accounts have their own names for the parts, those on the shared host their own searches.
const { guests, shared } = application;
const unitedStates = document.documentElement.lang === "en-US";
const yesNo = [t("Yes", "Sim"), t("No", "Não")];
const rather = t("I do not wish to answer", "Não desejo responder");

const steps = [
  // Not every employer has it, and it may be left as it is. Which of them do is a guess, and what it reads too.
  ...(guests ? [{
    id: "applyFlowAutoFillPage", title: t("Autofill with Resume", "Preencher com o currículo"), next: t("Continue", "Continuar"),
    draw: () => [upload({ name: "resume", id: "resumeUpload", title: t("Upload your resume", "Envie seu currículo"), address: `${application.api}/attachment` })],
  }] : []),
  {
    id: "applyFlowMyInfoPage", title: t("My Information", "Minhas informações"),
    draw() {
      const personal = make("div");
      const drawPersonal = (country) => {
        const before = Object.fromEntries((personal.fields ?? []).flatMap(fieldsOf).map((field) => [field.name, field.read()]));
        personal.fields = [
          group(t("Legal Name", "Nome legal"), [
            widgets.text({ id: "name--legalName--firstName", label: t("Given Name(s)", "Nome"), needed: true }),
            widgets.text({ id: "name--legalName--lastName", label: t("Family Name", "Sobrenome"), needed: true }),
          ]),
          group(t("Address", "Endereço"), [
            widgets.text({ id: "address--addressLine1", label: t("Address Line 1", "Endereço") }),
            widgets.text({ id: "address--city", label: t("City", "Cidade"), needed: true }),
            ...(states[country] ? [widgets.select({ id: "address--countryRegion", label: t("State", "Estado"), options: states[country] })] : []),
            widgets.text({ id: "address--postalCode", label: t("Postal Code", "CEP") }),
          ]),
        ];
        for (const field of personal.fields.flatMap(fieldsOf)) if (before[field.name]) field.write(before[field.name]);
        personal.replaceChildren(...personal.fields);
        code.write(`${country} (${countries[country]})`);
      };
      const code = widgets.prompt({ id: "phoneNumber--countryPhoneCode", label: t("Country Phone Code", "Código do país"), needed: true, options: Object.entries(countries).map(([name, digits]) => `${name} (${digits})`) });
      const country = widgets.select({ id: "country--country", label: t("Country", "País"), needed: true, options: Object.keys(countries), changed: (name) => setTimeout(drawPersonal, 300, name) });
      const source = { id: "source--source", label: t("How Did You Hear About Us?", "Como você soube de nós?"), needed: true };
      const fields = [
        group("", [guests
          ? widgets.select({ ...source, options: ["Careers Page", "Employee", "Indeed", "LinkedIn"] })
          : widgets.prompt({ ...source, options: { "Job Board": ["Indeed", "LinkedIn", "Other Job Board"], Referral: ["Employee", "Friend"], "Company Website": ["Careers Page"] } })]),
        group("", [widgets.yesno({ id: "previousWorker--candidateIsPreviousWorker", label: t("Have you previously worked for us?", "Você já trabalhou conosco?"), needed: true })]),
        group("", [country]),
        personal,
        application.account ? widgets.known(t("Email Address", "E-mail"), application.account) : group("", [widgets.text({ id: "emailAddress--emailAddress", label: t("Email Address", "E-mail"), needed: true })]),
        group(t("Phone", "Telefone"), [
          widgets.select({ id: "phoneNumber--phoneType", label: t("Phone Device Type", "Tipo de telefone"), needed: true, options: [t("Home", "Residencial"), t("Mobile", "Celular"), t("Work", "Comercial")] }),
          code,
          widgets.text({ id: "phoneNumber--phoneNumber", label: t("Phone Number", "Número de telefone"), needed: true }),
          // On some pages they are hidden.
          ...["SMS", "WhatsApp"].map((way) => Object.assign(widgets.tick({ id: `phoneNumber--phone-${way.toLowerCase()}-opt-in`, label: `${way} Opt-in` }), { hidden: shared })),
        ]),
      ];
      const home = document.documentElement.lang === "pt-BR" ? "Brazil" : "United States of America";
      country.write(home);
      drawPersonal(home);
      return Object.assign(fields, { restore: (saved) => saved["country--country"] && drawPersonal(saved["country--country"]) });
    },
  },
  {
    id: "applyFlowMyExpPage", title: t("My Experience", "Minha experiência"),
    draw: () => [
      section({ name: "workExperience", first: 10, atLeast: guests ? 1 : 0, title: guests ? t("Professional Experience", "Trajetória") : t("Work Experience", "Experiência profissional"), fields: (id, field) => [
        widgets.text({ id: id("jobTitle"), label: t("Job Title", "Cargo"), needed: true }),
        widgets.text({ id: id("companyName"), label: t("Company", "Empresa"), needed: true }),
        widgets.text({ id: id("location"), label: t("Location", "Local") }),
        widgets.tick({ id: id("currentlyWorkHere"), label: t("I currently work here", "Trabalho aqui atualmente"), changed: (now) => (now ? field("endDate").remove() : field("startDate").after(field("endDate"))) }),
        widgets.date({ id: id("startDate"), label: t("From", "De"), needed: true, parts: ["Month", "Year"] }),
        widgets.date({ id: id("endDate"), label: t("To", "Até"), needed: true, parts: ["Month", "Year"] }),
        widgets.area({ id: id("roleDescription"), label: t("Role Description", "Descrição da função") }),
      ] }),
      section({ name: "education", first: 50, title: t("Education", "Formação acadêmica"), fields: (id) => [
        shared
          ? widgets.prompt({ id: id("school"), label: t("School or University", "Escola ou universidade"), needed: true, searched: true, options: ["Other", "Technische Universität Berlin", "Universidade de Lisboa", "Universidade de São Paulo"] })
          : widgets.text({ id: id("schoolName"), label: t("School or University", "Escola ou universidade"), needed: true }),
        widgets.select({ id: id("degree"), label: t("Degree", "Grau"), needed: true, options: [t("High School", "Ensino médio"), t("Bachelor's", "Bacharelado"), t("Master's", "Mestrado"), t("Doctorate", "Doutorado")] }),
        widgets.prompt({ id: id("fieldOfStudy"), label: t("Field of Study", "Área de estudo"), options: fieldsOfStudy }),
        // Years were seen on no page.
        ...(shared ? [["firstYearAttended", t("From", "De")], ["lastYearAttended", t("To (Actual or Expected)", "Até (real ou prevista)")]].map(([meta, label]) => widgets.date({ id: id(meta), label, parts: ["Year"] }))
          : [widgets.text({ id: id("gradeAverage"), label: t("Overall Result (GPA)", "Média geral") })]),
      ] }),
      group(t("Skills", "Competências"), [widgets.prompt({ id: "skills--skills", label: t("Type to Add Skills", "Digite para adicionar competências"), several: true, searched: true,
        options: ["C++", "Docker", "Excel", "Go", "Java", "JavaScript", "Kubernetes", "Linux", "Negotiation", "PostgreSQL", "Python", "React", "SQL", "SQL Server", "TypeScript"] })]),
      upload({ name: "resume", id: "attachments-FileUpload", title: t("Resume/CV", "Currículo"), needed: true, address: `${application.api}/attachment` }),
      ...(shared ? [] : [upload({ name: "attachments", id: "attachments-file-upload", title: t("Additional Attachments", "Outros anexos"), address: `${application.api}/attachment` })]),
      section({ name: "webAddress", first: 27, title: guests ? t("Portfolio", "Portfólio") : t("Websites", "Sites"), fields: (id) => [widgets.text({ id: id("url"), label: "URL", needed: true })] }),
      ...(guests ? [group(t("Social Network URLs", "Redes sociais"), [widgets.text({ id: "socialNetworkAccounts--linkedInAccount", label: "LinkedIn" })])] : []),
    ],
  },
  {
    id: "applyFlowPrimaryQuestionsPage", title: guests ? "Application Questions 1 of 2" : t("Application Questions", "Perguntas da candidatura"),
    draw() {
      const asked = (kind, number, label, more = {}) => widgets[kind]({ id: `primaryQuestionnaire--1a2b3c4d5e6f000${number}`, label, needed: true, own: true, ...more });
      const late = () => {
        if (!standIn.obstacles.has("late-question") || fields.some((field) => field.name === "late_question")) return;
        fields.push(widgets.text({ id: "late_question", label: t("What is your notice period?", "Qual é o seu aviso prévio?"), needed: true }));
        fields[0].after(fields.at(-1));
      };
      const fields = [
        asked("select", 1, t("Are you legally authorized to work in the country of this job?", "Você tem autorização para trabalhar no país desta vaga?"), { options: yesNo, changed: late }),
        asked("select", 2, t("Will you now or in the future require sponsorship for a visa?", "Você precisa ou vai precisar de patrocínio de visto?"), { options: yesNo }),
        asked("select", 3, t("Do you consent to the processing of your personal data for this recruitment process?", "Você autoriza o tratamento dos seus dados pessoais neste processo seletivo?"), { options: yesNo }),
        asked("area", 4, t("Why do you want to work here?", "Por que você quer trabalhar aqui?")),
      ];
      // An answer that comes back brings its question along.
      return Object.assign(fields, { restore: (saved) => saved["primaryQuestionnaire--1a2b3c4d5e6f0001"] && late() });
    },
  },
  ...(guests ? [{
    id: "applyFlowSupplementaryQuestionsPage", title: "Application Questions 2 of 2",
    draw: () => [widgets.area({ id: "supplementaryQuestionnaire--1a2b3c4d5e6f0005", needed: true, own: true,
      label: "If you have specific compensation expectations, please feel free to add them here." })],
  }] : []),
  {
    id: "applyFlowVoluntaryDisclosuresPage", title: t("Voluntary Disclosures", "Divulgações voluntárias"), late: true,
    draw() {
      const part = unitedStates ? "personalInfoUS" : "personalInfoPerson";
      const ethnicities = ["Asian", "Black or African American", "White", rather];
      return [
        group("", [
          widgets.select({ id: `${part}--gender`, label: t("Gender", "Gênero"), options: [t("Female", "Feminino"), t("Male", "Masculino"), rather] }),
          ...(unitedStates ? [
            widgets.select({ id: `${part}--hispanicOrLatino`, label: "Are you Hispanic or Latino?", options: [...yesNo, rather] }),
            guests ? widgets.boxes({ id: `${part}--ethnicityMulti`, label: "Please select your ethnicity", options: ethnicities, several: true }) : widgets.select({ id: `${part}--ethnicity`, label: "Please select your ethnicity", options: ethnicities }),
            widgets.select({ id: `${part}--veteranStatus`, label: "Please select your veteran status", options: ["I am a veteran", "I am not a veteran", rather] }),
          ] : []),
        ]),
        make("h4", {}, t("Terms and Conditions", "Termos e condições")),
        make("p", {}, t("By continuing you confirm that what you say is true.", "Ao continuar, você confirma que suas respostas são verdadeiras.")),
        group("", [widgets.tick({ id: "termsAndConditions--acceptTermsAndAgreements", label: t("I Agree", "Concordo"), needed: true,
          changed: (now) => now && standIn.send(`/wday/cxs/${workday.tenant}/jobapplication/${application.id}/termslockmoment`, {}) })]),
      ];
    },
  },
  {
    id: "applyFlowSelfIdentifyPage", title: t("Self Identify", "Autoidentificação"),
    draw: () => [group("", [
      widgets.select({ id: "selfIdentifiedDisabilityData--disabilityForm", label: t("Language", "Idioma"), needed: true, options: ["English", "Español", "Português"] }),
      widgets.text({ id: "selfIdentifiedDisabilityData--name", label: t("Name", "Nome"), needed: !guests }),
      widgets.date({ id: "selfIdentifiedDisabilityData--dateSignedOn", label: t("Date", "Data"), needed: !guests, parts: document.documentElement.lang === "pt-BR" ? ["Day", "Month", "Year"] : ["Month", "Day", "Year"] }),
      widgets.boxes({ id: "selfIdentifiedDisabilityData--disabilityStatus", label: t("Please check one of the boxes below:", "Marque uma das caixas abaixo:"), needed: !guests, grid: true, options: [
        t("Yes, I have a disability, or have had one in the past", "Sim, tenho ou já tive uma deficiência"), t("No, I do not have a disability and have not had one in the past", "Não, não tenho e nunca tive uma deficiência"),
        t("I do not want to answer", "Não quero responder")] }),
    ])],
  },
  { id: "applyFlowReviewPage", title: t("Review", "Revisão"), next: t("Submit", "Enviar"), draw: () => steps.slice(0, -1).flatMap(reviewed) },
];

// The fields in what a step draws: groups hold theirs.
function fieldsOf(drawn) {
  return drawn.fields ? drawn.fields.flatMap(fieldsOf) : drawn.name ? [drawn] : [];
}

// A step as it is shown before sending: text in place of controls, under the names that the fields have. Those of jobs
// and schools repeat.
function reviewed({ id, title }) {
  const shown = (name, value) => {
    if (Array.isArray(value) && typeof value[0] === "object") return value.flatMap((item) => Object.entries(item).map(([meta, inner]) => shown(meta, inner)));
    const texts = [value].flat().map(String);
    if (texts[0]?.includes("/attachment/")) return texts.map((address) => make("div", A("file-upload-item"), make("div", A("file-upload-item-name"), decodeURIComponent(address.split("/").pop()))));
    const meta = name.split("--").pop();
    return make("div", A(`formField-${meta}`, { id: meta }), make("span", {}, meta), ": ", make("span", {}, texts.join(", ")));
  };
  return [make("h3", {}, title), ...Object.entries(application.saved[id] ?? {}).flatMap(([name, value]) => shown(name, value)).flat(3)];
}
