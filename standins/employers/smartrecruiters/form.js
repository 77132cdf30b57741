// Two panes: the person, then the employer's questions. The résumé's reader fills what it finds.
(() => {
  const root = document.getElementById("root");
  const { company, uuid } = root.dataset;
  const api = `/oneclick-ui/api/company/${company}`;
  const answers = {};
  const longer = company.toLowerCase().endsWith("three");
  const field = (tag, id, label, required = false, more = {}) => make(tag, { id, label, required, ...more });
  const choice = (id, label, options, required = true) => make("spl-radio-group", { id, label, required }, ...options.map((text) => make("spl-radio", {}, text)));
  const fields = (pane) => [...pane.querySelectorAll("[id][label], spl-dropzone")];
  const send = async (path, file) => {
    const body = new FormData();
    body.append("file", file);
    const answer = await fetch(`${api}/${path}`, { method: "POST", body }).catch(() => null);
    return answer?.ok ? answer.json() : null;
  };

  const dropzone = make("spl-dropzone", { "data-test": "resume-upload" });
  const read = make("ul", { class: "experience" });
  dropzone.upload = async (file) => {
    const attached = await send("attachment/resume", file);
    if (!attached) return root.append(make("oc-message-dialog", { role: "alert" }, t("The upload failed. Please try again.", "Falha no upload. Tente de novo.")));
    dropzone.value = attached.address;
    dropzone.list.replaceChildren(make("span", { class: "c-spl-file-list-item-name" }, file.name));
    const found = await send("resume/parse", file);
    if (!found) return;
    for (const [id, text] of Object.entries(found.fields)) document.getElementById(id).value = text;
    read.replaceChildren(...found.experience.map((text) => make("li", {}, text)));
  };

  const personal = make("oc-oneclick-form", {}, make("div", { "data-test": "personal-information" }, make("h2", {}, t("Personal information", "Informações pessoais")),
    field("spl-input", "first-name-input", t("First name", "Nome"), true), field("spl-input", "last-name-input", t("Last name", "Sobrenome"), true),
    field("spl-input", "email-input", t("Email", "E-mail"), true, { type: "email" }), field("spl-input", "confirm-email-input", t("Confirm your email", "Confirme seu e-mail"), true, { type: "email" }),
    field("spl-autocomplete", "location-input", t("City", "Cidade")), field("spl-input", "phone-number-input", t("Phone number", "Telefone"), false, { type: "tel" }),
    make("h3", {}, t("Experience", "Experiência")), read,
    field("spl-input", "linkedin-input", "LinkedIn"), make("h3", {}, t("Resume", "Currículo"), " *"), make("oc-resume-upload", {}, dropzone),
    field("spl-textarea", "hiring-manager-message-input", t("Message to the hiring team", "Mensagem para a equipe de contratação"))));

  const questions = make("sr-screening-questions-form", {}, choice("question-1", t("Are you legally authorized to work in the country of this job?", "Você tem autorização para trabalhar no país desta vaga?"), [t("Yes", "Sim"), t("No", "Não")]),
    choice("question-2", t("Do you have experience with SQL?", "Você tem experiência com SQL?"), [t("Yes", "Sim"), t("No", "Não")]),
    field("spl-textarea", "question-3", t("What is your expected salary?", "Qual é a sua pretensão salarial?"), true),
    field("spl-checkbox", "consent", t("I agree that my data are kept for this application.", "Concordo com o uso dos meus dados para esta candidatura."), true));
  const screening = make("oc-screening-questions", {}, make("h2", {}, t("Preliminary questions", "Perguntas preliminares")), questions);
  questions.addEventListener("change", () => {
    // One answer can open a further question.
    if (standIn.obstacles.has("late-question"))
      setTimeout(() => questions.children[0].after(field("spl-input", "late_question", t("What is your notice period?", "Qual é o seu aviso prévio?"), true)), 300);
  }, { once: true });

  const problem = make("p", { role: "alert" });
  const leave = (pane) => {
    const good = fields(pane).map((each) => each.check()).every(Boolean);
    const [email, again] = ["email-input", "confirm-email-input"].map((id) => document.getElementById(id)?.value);
    problem.textContent = email !== again ? t("The email addresses do not match.", "Os e-mails não coincidem.") : "";
    if (!good || problem.textContent) return false;
    for (const each of fields(pane)) answers[each.id || "resume"] = each.value;
    return true;
  };
  const button = (name, text, onclick) => make("oc-button", { "data-test": name, "data-sends": name === "footer-submit", style: "display:inline-block", onclick }, text);

  const next = button("footer-next", t("Next", "Próximo"), () => {
    if (!leave(personal)) return;
    if (company.toLowerCase().endsWith("assess")) return (location.href = `${location.pathname}/assessment`);
    setTimeout(() => {
      personal.replaceWith(screening);
      next.replaceWith(longer ? on : submit);
    }, 300);
  });
  const more = make("oc-additional-information", {}, make("h2", {}, t("One more thing", "Mais uma coisa")),
    field("spl-input", "why", t("Why do you want to join us?", "Por que você quer trabalhar conosco?"), true));
  const on = button("footer-next", t("Next", "Próximo"), () => {
    if (!leave(screening)) return;
    setTimeout(() => {
      screening.replaceWith(more);
      on.replaceWith(submit);
    }, 300);
  });
  const submit = button("footer-submit", t("Submit", "Enviar"), async () => {
    if (!leave(longer ? more : screening)) return;
    const answer = await standIn.send(`${api}/publication/${uuid}/application`, { ...answers, ...standIn.object(standIn.answers(root)) }).catch(() => ({ problem: t("Something went wrong", "Algo deu errado") }));
    problem.textContent = answer.problem ?? "";
    if (answer.needsCode && !document.getElementById("security_code"))
      submit.before(make("label", { for: "security_code" }, t("Enter the security code that we sent to your email", "Digite o código de segurança que enviamos")), make("input", { id: "security_code", name: "security_code" }));
    if (answer.problem || answer.needsCode) return;
    if (answer.thankYou) return (location.href = answer.thankYou);
    history.pushState(null, "", `${location.pathname}/success`);
    root.replaceChildren(make("div", { "data-test": "success-page" }, make("h1", { "data-test": "success-page-confirmation" }, t("Application submitted", "Candidatura enviada")), make("p", {}, t("Thank you for your interest.", "Obrigado pelo interesse."))));
  });
  setTimeout(() => root.append(personal, problem, next), 250);
})();
