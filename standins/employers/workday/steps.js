// What the steps ask. `step.draw()` answers the widgets; a change of the country draws the name and address anew.
const countries = { Brazil: "+55", Germany: "+49", Portugal: "+351", "United States of America": "+1" };

const steps = [
  {
    id: "applyFlowMyInfoPage", title: t("My Information", "Minhas informações"),
    draw() {
      const personal = make("div");
      const drawPersonal = (country) => {
        const before = Object.fromEntries((personal.fields ?? []).map((field) => [field.name, field.read()]));
        personal.fields = [
          widgets.text({ id: "name--legalName--firstName", label: t("Given Name(s)", "Nome"), needed: true }),
          widgets.text({ id: "name--legalName--lastName", label: t("Family Name", "Sobrenome"), needed: true }),
          widgets.text({ id: "address--addressLine1", label: t("Address Line 1", "Endereço") }),
          widgets.text({ id: "address--city", label: t("City", "Cidade"), needed: true }),
          ...(states[country] ? [widgets.select({ id: "address--countryRegion", label: t("State", "Estado"), options: states[country] })] : []),
          widgets.text({ id: "address--postalCode", label: t("Postal Code", "CEP") }),
        ];
        for (const field of personal.fields) if (before[field.name]) field.write(before[field.name]);
        personal.replaceChildren(...personal.fields);
        code.write(`${country} (${countries[country]})`);
      };
      const code = widgets.prompt({ id: "phoneNumber--countryPhoneCode", label: t("Country Phone Code", "Código do país"), needed: true, options: Object.entries(countries).map(([name, digits]) => `${name} (${digits})`) });
      const country = widgets.select({ id: "country--country", label: t("Country", "País"), needed: true, options: Object.keys(countries), changed: (name) => setTimeout(drawPersonal, 300, name) });
      const fields = [
        widgets.prompt({ id: "source--source", label: t("How Did You Hear About Us?", "Como você soube de nós?"), needed: true,
          options: { "Job Board": ["Indeed", "LinkedIn", "Other Job Board"], Referral: ["Employee", "Friend"], "Company Website": ["Careers Page"] } }),
        widgets.yesno({ id: "previousWorker--candidateIsPreviousWorker", label: t("Have you previously worked for us?", "Você já trabalhou conosco?"), needed: true }),
        country,
        personal,
        ...(application.account ? [] : [widgets.text({ id: "emailAddress--emailAddress", label: t("Email Address", "E-mail"), needed: true })]),
        widgets.select({ id: "phoneNumber--phoneType", label: t("Phone Device Type", "Tipo de telefone"), needed: true, options: [t("Home", "Residencial"), t("Mobile", "Celular"), t("Work", "Comercial")] }),
        code,
        widgets.text({ id: "phoneNumber--phoneNumber", label: t("Phone Number", "Número de telefone"), needed: true }),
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
      section({ name: "workExperience", title: t("Work Experience", "Experiência profissional"), fields: (id, field) => [
        widgets.text({ id: id("jobTitle"), label: t("Job Title", "Cargo"), needed: true }),
        widgets.text({ id: id("companyName"), label: t("Company", "Empresa"), needed: true }),
        widgets.text({ id: id("location"), label: t("Location", "Local") }),
        widgets.tick({ id: id("currentlyWorkHere"), label: t("I currently work here", "Trabalho aqui atualmente"), changed: (now) => (field("endDate").hidden = now) }),
        widgets.date({ id: id("startDate"), label: t("From", "De"), needed: true, parts: ["Month", "Year"] }),
        widgets.date({ id: id("endDate"), label: t("To", "Até"), needed: true, parts: ["Month", "Year"] }),
        widgets.area({ kind: "area", id: id("roleDescription"), label: t("Role Description", "Descrição da função") }),
      ] }),
      section({ name: "education", title: t("Education", "Formação acadêmica"), fields: (id) => [
        application.shared
          ? widgets.prompt({ id: id("school"), label: t("School or University", "Escola ou universidade"), needed: true, searched: true, options: ["Other", "Technische Universität Berlin", "Universidade de Lisboa", "Universidade de São Paulo"] })
          : widgets.text({ id: id("schoolName"), label: t("School or University", "Escola ou universidade"), needed: true }),
        widgets.select({ id: id("degree"), label: t("Degree", "Grau"), needed: true, options: [t("High School", "Ensino médio"), t("Bachelor's", "Bacharelado"), t("Master's", "Mestrado"), t("Doctorate", "Doutorado")] }),
        widgets.prompt({ id: id("fieldOfStudy"), label: t("Field of Study", "Área de estudo"), options: ["Business", "Computer Science", "Design", "Engineering", "Mathematics"] }),
        widgets.date({ id: id("firstYearAttended"), label: t("From", "De"), parts: ["Year"] }),
        widgets.date({ id: id("lastYearAttended"), label: t("To (Actual or Expected)", "Até (real ou prevista)"), parts: ["Year"] }),
      ] }),
      widgets.prompt({ id: "skills--skills", label: t("Type to Add Skills", "Digite para adicionar competências"), several: true, searched: true,
        options: ["C++", "Docker", "Excel", "Go", "Java", "JavaScript", "Kubernetes", "Linux", "Negotiation", "PostgreSQL", "Python", "React", "SQL", "SQL Server", "TypeScript"] }),
      upload({ address: `${application.api}/attachment` }),
      section({ name: "websites", title: t("Websites", "Sites"), fields: (id) => [widgets.text({ id: id("url"), label: "URL", needed: true })] }),
    ],
  },
  {
    id: "applyFlowPrimaryQuestionsPage", title: t("Application Questions", "Perguntas da candidatura"),
    draw() {
      const late = () => {
        if (!standIn.obstacles.has("late-question") || fields.some((field) => field.name === "late_question")) return;
        fields.push(widgets.text({ id: "late_question", label: t("What is your notice period?", "Qual é o seu aviso prévio?"), needed: true }));
        fields[0].after(fields.at(-1));
      };
      const fields = [
      widgets.select({ id: "primaryQuestionnaire--1a2b3c4d5e6f0001", changed: late, label: t("Are you legally authorized to work in the country of this job?", "Você tem autorização para trabalhar no país desta vaga?"), needed: true, options: [t("Yes", "Sim"), t("No", "Não")] }),
      widgets.select({ id: "primaryQuestionnaire--1a2b3c4d5e6f0002", label: t("Will you now or in the future require sponsorship for a visa?", "Você precisa ou vai precisar de patrocínio de visto?"), needed: true, options: [t("Yes", "Sim"), t("No", "Não")] }),
      widgets.area({ kind: "area", id: "primaryQuestionnaire--1a2b3c4d5e6f0003", label: t("Why do you want to work here?", "Por que você quer trabalhar aqui?"), needed: true }),
      ];
      return fields;
    },
  },
  {
    id: "applyFlowVoluntaryDisclosuresPage", title: t("Voluntary Disclosures", "Divulgações voluntárias"),
    draw: () => [
      widgets.select({ id: "personalInfoUS--gender", label: t("Gender", "Gênero"), options: [t("Female", "Feminino"), t("Male", "Masculino"), t("I do not wish to answer", "Não desejo responder")] }),
      widgets.tick({ id: "termsAndConditions--acceptTermsAndAgreements", label: t("Yes, I have read and consent to the terms and conditions", "Sim, li e concordo com os termos e condições"), needed: true,
        changed: (now) => now && standIn.send(`/wday/cxs/${workday.tenant}/jobapplication/${application.id}/termslockmoment`, {}) }),
    ],
  },
  {
    id: "applyFlowSelfIdentifyPage", title: t("Self Identify", "Autoidentificação"),
    draw: () => [
      widgets.text({ id: "selfIdentifiedDisabilityData--name", label: t("Name", "Nome"), needed: true }),
      widgets.date({ id: "selfIdentifiedDisabilityData--dateSignedOn", label: t("Date", "Data"), needed: true, parts: document.documentElement.lang === "pt-BR" ? ["Day", "Month", "Year"] : ["Month", "Day", "Year"] }),
      widgets.oneOf({ id: "selfIdentifiedDisabilityData--disabilityStatus", label: t("Please check one of the boxes below:", "Marque uma das caixas abaixo:"), needed: true, options: [
        t("Yes, I have a disability, or have had one in the past", "Sim, tenho ou já tive uma deficiência"), t("No, I do not have a disability and have not had one in the past", "Não, não tenho e nunca tive uma deficiência"),
        t("I do not want to answer", "Não quero responder")] }),
    ],
  },
  { id: "applyFlowReviewPage", title: t("Review", "Revisão"), draw: () => [] },
];
