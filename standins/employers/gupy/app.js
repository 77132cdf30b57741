// The candidates' area: steps with an address each. The first ones are the candidate's own curriculum, which the site
// saves; the employer gets only the answers to his questions, and the final click.
//
// Nobody has a saved page of it. Words of buttons and dialogs, ids and the addresses of saves are what the program goes by;
// guessed is the rest: the drawn select, that one comes back to where one left, the way back from there, where a résumé is
// read into the curriculum. The employer never sees that file.
(() => {
  const { make, t } = standIn;
  const root = document.querySelector("main");
  const api = "https://private-api.gupy.io";
  const curriculum = `${api}/curriculum-management/candidate/curriculum/4711`;
  let fields = [];

  // ---- controls ----
  const help = () => make("p", { class: "MuiFormHelperText-root Mui-error" }, t("Required field", "Campo obrigatório"));
  const label = (id, text, needed) => make("label", { for: id, class: "MuiFormLabel-root" }, text, ...(needed ? [make("span", { class: "MuiFormLabel-asterisk", "aria-hidden": "true" }, " *")] : []));
  const keep = (id, needed, box, read, write) => (fields.push({ id, needed, box, read, write }), box);
  const text = (id, title, needed = false, more = {}) => {
    const input = make(more.rows ? "textarea" : "input", { id, name: id, "aria-invalid": "false", ...more });
    return keep(id, needed, make("div", { class: "MuiFormControl-root" }, label(id, title, needed), input), () => input.value.trim(), (value) => (input.value = value));
  };
  const radio = (id, title, options, needed = false) => {
    const group = make("fieldset", { role: "radiogroup", class: "MuiFormControl-root" }, make("legend", {}, title, ...(needed ? [" *"] : [])),
      ...options.map((option, place) => make("label", { class: "choice" }, make("input", { type: "radio", name: id, value: String(place + 1) }), option)));
    return keep(id, needed, group, () => options[Number(group.querySelector(":checked")?.value) - 1] ?? "", (value) => (group.querySelectorAll("input")[options.indexOf(value)].checked = true));
  };
  // Opens on mouse down; the list lies at the end of the body.
  const select = (id, title, options, needed = false) => {
    const native = make("input", { class: "MuiSelect-nativeInput", name: id, "aria-hidden": "true", tabindex: "-1", required: needed, style: "position:absolute;opacity:0;pointer-events:none;width:1px" });
    let menu;
    const close = () => (menu?.remove(), (menu = undefined), shown.setAttribute("aria-expanded", "false"));
    const write = (option) => {
      native.value = option;
      shown.textContent = option || "\u200b";
    };
    const open = () => {
      if (menu) return close();
      const { left, bottom, width } = shown.getBoundingClientRect();
      menu = make("ul", { role: "listbox", id: `${id}-menu`, class: "MuiMenu-paper", style: `left:${left + scrollX}px;top:${bottom + scrollY}px;width:${width}px` },
        ...options.map((option) => make("li", { role: "option", tabindex: "0", "data-value": option, onclick: () => (write(option), close()) }, option)));
      document.body.append(menu);
      shown.setAttribute("aria-expanded", "true");
      shown.setAttribute("aria-controls", menu.id);
    };
    const shown = make("div", { id, role: "combobox", tabindex: "0", "aria-haspopup": "listbox", "aria-expanded": "false", "aria-labelledby": `${id}-label`, class: "MuiSelect-select",
      onmousedown: (event) => event.button === 0 && open(), onkeydown: (event) => event.key === "ArrowDown" ? open() : event.key === "Escape" && close() }, "\u200b");
    addEventListener("mousedown", (event) => menu && !menu.contains(event.target) && event.target !== shown && close(), true);
    const name = label(id, title, needed);
    name.id = `${id}-label`;
    return keep(id, needed, make("div", { class: "MuiFormControl-root" }, name, shown, native), () => native.value, write);
  };
  const reader = () => {
    const input = make("input", { type: "file", accept: ".pdf,.doc,.docx", id: "curriculum-file", style: "position:absolute;opacity:0;width:1px", onchange: async () => {
      const body = new FormData();
      body.append("file", input.files[0]);
      const answer = await fetch(`${curriculum}/file`, { method: "POST", credentials: "include", body }).catch(() => null);
      const found = answer?.ok ? await answer.json() : {};
      for (const { id, write } of fields) if (found[id]) write(found[id]);
    } });
    return make("div", {}, make("label", { for: input.id, class: "button" }, t("Fill in with your resume", "Preencher com seu currículo")), input);
  };
  const dialog = (title, words, ...buttons) => {
    const box = make("div", { role: "dialog", class: "MuiDialog-paper", "aria-modal": "true" }, make("h2", {}, title), make("p", {}, words),
      ...buttons.map(([caption, action, plain]) => make("button", { type: "button", class: plain && "plain", onclick: () => (box.remove(), action?.()) }, caption)));
    document.body.append(box);
  };

  // ---- steps: path, title, what they ask, and where they are saved ----
  const yesNo = () => [t("Yes", "Sim"), t("No", "Não")];
  const steps = [
    { kind: "personal-data", title: t("Personal data", "Dados pessoais"), save: ["PATCH", `${api}/user-management/candidate/profile`], draw: () => [
      reader(), text("name", t("Full name", "Nome completo"), true), text("email", t("Email", "E-mail"), true, { value: application.person }), text("mobileNumber", t("Mobile phone", "Celular"), true, { type: "tel" }),
      text("city", t("City", "Cidade"), true), text("linkedin", "LinkedIn")] },
    { kind: "academic-formation", title: t("Education", "Formação acadêmica"), save: ["PUT", `${curriculum}/academic-formation`], draw: () => [
      select("degree", t("Level of education", "Grau de formação"), [t("High school", "Ensino médio"), t("Bachelor's degree", "Graduação"), t("Master's degree", "Mestrado"), t("Doctorate", "Doutorado")], true),
      text("institution", t("Institution", "Instituição de ensino")), text("course", t("Course", "Curso"))] },
    { kind: "professional-experience", title: t("Work experience", "Experiência profissional"), save: ["PATCH", `${api}/curriculums/4711/professional-experiences`], draw: () => [
      text("company", t("Current or last company", "Empresa atual ou última empresa"), true), text("role", t("Job title", "Cargo"), true)] },
    ...(application.needs ? [{ kind: { test: "logic", video: "record_video", whatsapp: "pre-interview" }[application.needs], title: { test: t("Logic test", "Teste de lógica"), video: t("Video answer", "Resposta em vídeo"), whatsapp: t("Pre-interview", "Pré-entrevista") }[application.needs], draw: () => [] }] : []),
    { kind: "custom-questions", title: t("Company questions", "Perguntas da empresa"), intro: true, save: ["POST", `${api}/selection-process/candidate/application/${application.id}/answers`], draw: () => [
      text("salary", t("Salary expectation", "Pretensão salarial"), true, { inputmode: "numeric" }),
      radio("authorized", t("Are you legally authorized to work in the country of this job?", "Você tem autorização para trabalhar no país desta vaga?"), yesNo(), true),
      select("contract", t("Preferred kind of contract", "Modelo de contratação preferido"), ["CLT", "PJ", t("Either", "Tanto faz")]),
      text("why", t("Why do you want to work with us?", "Por que você quer trabalhar conosco?"), true, { rows: "4" })] },
    { kind: "finish", title: t("Everything ready", "Tudo pronto"), last: true, draw: () => [make("p", {}, t("Check your answers and complete your application.", "Confira suas respostas e finalize sua candidatura."))] },
  ];

  const done = () => root.replaceChildren(make("h1", {}, t("Application completed!", "Candidatura finalizada!")), make("p", {}, t("Follow your application in your candidate area.", "Acompanhe sua candidatura na área do candidato.")));
  const wait = () => root.replaceChildren(make("div", { "data-testid": "spinner", role: "progressbar" }, "…"));

  const show = (place, opened = false) => {
    const step = steps[place];
    history.replaceState(null, "", `/candidates/applications/${application.id}/steps/${place + 1}/${step.kind}`);
    wait();
    setTimeout(async () => {
      await fetch(`${api}/selection-process/candidate/application/${application.id}/steps/${place + 1}`, { credentials: "include" }).catch(() => {});
      fields = [];
      const back = place > 0 ? [make("button", { type: "button", class: "plain", onclick: () => show(place - 1) }, t("Back", "Voltar"))] : [];
      if (step.intro && !opened)
        return root.replaceChildren(make("h1", {}, step.title), make("p", {}, t("This step has company-created questions.", "Esta etapa tem perguntas criadas pela empresa.")),
          ...back, make("button", { type: "button", onclick: () => show(place, true) }, t("Answer now", "Responder agora")));
      const drawn = step.draw();
      const saved = application.saved[step.kind] ?? {};
      for (const field of fields) if (saved[field.id]) field.write(saved[field.id]);
      const button = make("button", { type: "button", "data-sends": step.last, onclick: () => (step.last ? finish() : leave(step, place)) }, step.last ? application.short ? t("Finish", "Concluir") : t("Submit application", "Finalizar candidatura") : t("Save and continue", "Salvar e continuar"));
      root.replaceChildren(make("h1", {}, step.title), ...drawn, make("p", { id: "problem", class: "error", hidden: true, role: "alert" }), ...back, button);
      // The first answer may open one more question.
      if (step.intro && standIn.obstacles.has("late-question"))
        root.addEventListener("change", () => button.before(text("late_question", t("What is your notice period?", "Qual é o seu aviso prévio?"), true)), { once: true });
    }, 300);
  };
  const complain = (words) => Object.assign(document.getElementById("problem"), { textContent: words, hidden: !words });
  const unsaved = { problem: t("We could not save your answers.", "Não foi possível salvar suas respostas.") };
  const ask = ([method, address], answers) => standIn.send(address, { application: application.id, answers }, method).then((answer) => (answer.status < 400 ? answer : unsaved), () => unsaved);

  const leave = async (step, place) => {
    const missing = fields.filter(({ needed, read, box }) => {
      const wrong = needed && !read();
      box.querySelector(".Mui-error")?.remove();
      if (wrong) box.append(help());
      box.querySelector("[aria-invalid]")?.setAttribute("aria-invalid", String(Boolean(wrong)));
      return wrong;
    });
    if (missing.length) return;
    const answers = Object.fromEntries(fields.map(({ id, read }) => [id, read()]));
    const answer = step.save ? await ask(step.save, answers) : {};
    if (answer.problem) return complain(answer.problem);
    application.saved[step.kind] = answers;
    if (step.intro && standIn.obstacles.has("shown-again")) return show(place, true);
    show(place + 1);
  };
  const finish = () => dialog(t("Check your answers", "Atenção às perguntas eliminatórias"), t("Some questions are eliminatory. You can't change them later.", "Algumas perguntas são eliminatórias e não podem ser alteradas depois."),
    [t("Review", "Revisar"), undefined, true], [application.short ? t("Confirm", "Confirmar") : t("Submit application", "Finalizar candidatura"), async () => {
      const answer = await standIn.send(`${api}/selection-process/candidate/application/${application.id}/finish`, standIn.object(standIn.answers(root))).catch(() => ({ problem: t("Something went wrong.", "Algo deu errado.") }));
      if (answer.problem) return complain(answer.problem);
      if (answer.thankYou) return (location.href = answer.thankYou);
      done();
    }]);

  if (application.sent) return done();
  wait();
  standIn.send(`${api}/selection-process/candidate/application`, { job: application.job }).catch(() => {});
  const first = steps.findLastIndex((step) => step.kind in application.saved) + 1;
  if (application.reminds)
    dialog(t("Update your data", "Atualize seus dados"), t("Is your contact information still right?", "Seus dados de contato ainda estão corretos?"),
      [t("Remind me later", "Lembrar mais tarde"), () => show(first), true], [t("Update", "Atualizar")]);
  else show(first);
})();
