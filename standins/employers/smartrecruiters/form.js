// Two pages: the person, then the employer's questions. Three places take a file, and only one of them the résumé. Whose
// reader fills what it finds.
//
// The order and the elements are those of saved pages. Guessed: where education, experience and the message stand, whether
// a résumé is needed and how the page would say so, what an upload that fails looks like, a page more.
(() => {
  const root = document.getElementById("root");
  const { company, uuid } = root.dataset;
  const api = `/oneclick-ui/api/company/${company}`;
  const path = location.pathname.replace(/\/(screening|success)$/, "");
  const answers = {};
  const is = (kind) => company.toLowerCase().endsWith(kind);
  const keyed = (key, element) => Object.assign(element, { key });
  const field = (tag, id, label, required = false, more = {}) => keyed(id, make(tag, { id, label, required, ...more }));
  const fields = (pane) => [...pane.querySelectorAll("*"), ...(pane.querySelector("sr-screening-questions-form")?.shadowRoot?.querySelectorAll("*") ?? [])].filter(({ key }) => key);
  const send = async (where, file) => {
    const body = new FormData();
    body.append("file", file);
    const answer = await fetch(`${api}/${where}`, { method: "POST", body }).catch(() => null);
    return answer?.ok ? answer.json() : null;
  };

  // ---- page 1 ----

  const read = make("ul", { class: "experience" });
  const parse = async (file) => {
    const found = await send("resume/parse", file);
    if (!found) return;
    for (const each of fields(personal)) if (found.fields[each.key]) each.value = found.fields[each.key];
    read.replaceChildren(...found.experience.map((text) => make("li", {}, text)));
  };
  const easy = make("spl-dropzone", { "data-test": "apply-with-resume-container" });
  easy.upload = (file) => (easy.name(file.name), parse(file));
  const dropzone = keyed("resume", make("spl-dropzone", { "data-test": "resume-upload", required: true }));
  dropzone.upload = async (file) => {
    const attached = await send("attachment/resume", file);
    if (!attached) return root.append(make("oc-message-dialog", { role: "alert" }, t("The upload failed. Please try again.", "Falha no upload. Tente de novo.")));
    dropzone.value = attached.address;
    dropzone.name(file.name);
    parse(file);
  };

  const personal = make("oc-oneclick-form", {},
    make("oc-easy-apply", {}, make("h3", {}, "Easy Apply"), make("div", { "data-test": "easy-apply-container" },
      ...["LinkedIn", "Indeed", "SEEK"].map((site) => make("button", { type: "button", class: "plain" }, site)), easy)),
    make("oc-personal-information", {}, make("div", { "data-test": "personal-information" },
      make("input", { type: "file", class: "file-upload-input", "aria-label": "Upload profile image" }),
      field("spl-input", "first-name-input", t("First name", "Nome"), true), field("spl-input", "last-name-input", t("Last name", "Sobrenome"), true),
      field("spl-input", "email-input", t("Email", "E-mail"), true, { type: "email" }), field("spl-input", "confirm-email-input", t("Confirm your email", "Confirme seu e-mail"), true, { type: "email" }),
      keyed("city", make("spl-autocomplete", { label: t("City", "Cidade") })), keyed("phone", make("spl-phone-field", { label: t("Phone number", "Telefone") })))),
    make("h3", {}, t("Experience", "Experiência")), read,
    make("oc-web", {}, make("h3", {}, t("On the web", "Na web")), field("spl-input", "linkedin-input", "LinkedIn"), field("spl-input", "facebook-input", "Facebook"),
      field("spl-input", "twitter-input", "X (fka Twitter)"), field("spl-input", "website-input", t("Website", "Site"))),
    make("oc-resume-upload", {}, make("h3", {}, t("Resume", "Currículo")), make("div", { "data-test": "resume-upload-container" }, dropzone)),
    field("spl-textarea", "hiring-manager-message-input", t("Message to the hiring team", "Mensagem para a equipe de contratação")));

  // ---- page 2 ----

  const yesNo = [t("Yes", "Sim"), t("No", "Não")];
  const definition = { questions: [
    { id: "question-1", kind: "radio", label: t("Are you legally authorized to work in the country of this job?", "Você tem autorização para trabalhar no país desta vaga?"), options: yesNo, required: true },
    { id: "question-2", kind: "radio", label: t("Do you have experience with SQL?", "Você tem experiência com SQL?"), options: yesNo, required: true },
    { id: "question-3", kind: "currency", label: t("What is your expected salary?", "Qual é a sua pretensão salarial?"), required: true },
    { id: "question-4", kind: "files", label: t("Work samples", "Exemplos de trabalho") },
    { id: "question-5", kind: "checkbox", label: t("I can travel to customers", "Posso viajar para visitar clientes") },
    { id: "question-6", kind: "eeo", label: t("Gender", "Gênero"), options: [t("Female", "Feminino"), t("Male", "Masculino"), t("I don't wish to answer", "Prefiro não responder")] }] };
  const questions = make("sr-screening-questions-form", { definition: JSON.stringify(definition) });
  const consent = make("oc-consent", {}, keyed("consent", make("spl-checkbox", { "data-test": "consent-box", required: true,
    label: t("I agree that my data are kept for this application.", "Concordo com o uso dos meus dados para esta candidatura.") })));
  const screening = make("oc-screening-questions", {}, questions, consent);
  questions.addEventListener("change", () => {
    if (standIn.obstacles.has("late-question"))
      setTimeout(() => questions.ask({ id: "late_question", kind: "text", label: t("What is your notice period?", "Qual é o seu aviso prévio?"), required: true }), 300);
  }, { once: true });
  const openQuestions = () => customElements.get("sr-screening-questions-form") ?? document.body.append(make("script", { src: "/stand-in/smartrecruiters/questions.js" }));

  // Some employers have one page more.
  const more = make("oc-additional-information", {}, make("h2", {}, t("One more thing", "Mais uma coisa")),
    field("spl-input", "why", t("Why do you want to join us?", "Por que você quer trabalhar conosco?"), true));

  // ---- from page to page ----

  const problem = make("p", { role: "alert" });
  const leave = (pane) => {
    if (pane === screening && !questions.shadowRoot) return false;
    const good = fields(pane).map((each) => each.check()).every(Boolean);
    const [email, again] = ["email-input", "confirm-email-input"].map((id) => document.getElementById(id)?.value);
    problem.textContent = email !== again ? t("The email addresses do not match.", "Os e-mails não coincidem.") : "";
    if (!good || problem.textContent) return false;
    for (const each of fields(pane)) answers[each.key] = each.value;
    return true;
  };
  const button = (name, text, onclick) => make("oc-button", { "data-test": name, "data-sends": name === "footer-submit", style: "display:inline-block", onclick }, make("spl-button", {}, text));
  const go = (from, to, name) => setTimeout(() => {
    history.pushState(null, "", `${path}/${name}`);
    from.replaceWith(to);
    if (to === screening) openQuestions();
  }, 300);

  const next = button("footer-next", t("Next", "Próximo"), () => {
    if (!leave(personal)) return;
    if (is("assess")) return (location.href = `${path}/assessment`);
    go(personal, screening, "screening");
  });
  const on = button("footer-next", t("Next", "Próximo"), () => leave(screening) && go(screening, more, "more"));
  const back = (from, to) => button("footer-back", t("Back", "Voltar"), () => go(from, to, ""));
  const last = is("plain") ? personal : is("three") ? more : screening;
  const submit = button("footer-submit", t("Submit", "Enviar"), async () => {
    if (!leave(last)) return;
    const answer = await standIn.send(`${api}/publication/${uuid}/application`, { ...answers, ...standIn.object(standIn.answers(root)) }).catch(() => ({ problem: t("Something went wrong", "Algo deu errado") }));
    problem.textContent = answer.problem ?? "";
    if (answer.needsCode && !document.getElementById("security_code"))
      submit.before(make("label", { for: "security_code" }, t("Enter the security code that we sent to your email", "Digite o código de segurança que enviamos")), make("input", { id: "security_code", name: "security_code" }));
    if (answer.problem || answer.needsCode) return;
    if (answer.thankYou) return (location.href = answer.thankYou);
    history.pushState(null, "", `${path}/success`);
    root.replaceChildren(make("oc-success-page", { "data-test": "success-page" }, make("oc-success-page-content", {},
      make("h2", { "data-test": "success-page-confirmation" }, t("Application submitted!", "Candidatura enviada!")), make("p", {}, t("Thank you for your interest.", "Obrigado pelo interesse.")))));
  });
  personal.append(last === personal ? consent : next);
  screening.append(back(screening, personal), ...(last === more ? [on] : []));
  if (last === more) more.append(back(more, screening));
  last.append(submit);
  setTimeout(() => root.append(personal, problem), 250);
})();
