// The curriculum: tabs that the address names. Only the last one saves, and only the review sends. Several fields rewrite
// what is typed, and the selects get their options late.
//
// Nobody has a saved page of it: words, attributes, name patterns and addresses are what the program goes by, the rest is
// guessed, also how it says that a number isn't a CPF. The buttons that lead on lie in the form, and send it.
(() => {
  const { make } = standIn;
  const root = document.getElementById("root");
  const api = "https://apigw.solides.com.br/applicants-v2/jobs/v4";
  const answers = application.saved;

  // ---- masks ----
  const digits = (text) => text.replace(/\D/g, "");
  const pattern = (shape) => (text) => {
    const left = [...digits(text)];
    let out = "";
    for (const sign of shape) {
      if (!left.length) break;
      out += sign === "9" ? left.shift() : sign;
    }
    return out;
  };
  const masks = {
    cpf: pattern("999.999.999-99"),
    cep: pattern("99999-999"),
    date: pattern("99/99/9999"),
    phone: (text) => {
      const local = digits(text).length > 11 ? digits(text).replace(/^55/, "") : digits(text);
      return pattern("(99) 99999-9999")(local);
    },
    // Typed digits are cents.
    money: (text) => (digits(text) ? (Number(digits(text)) / 100).toLocaleString("pt-BR", { style: "currency", currency: "BRL" }) : ""),
  };

  const isCPF = (text) => {
    const all = [...digits(text)].map(Number);
    const check = (count) => (all.slice(0, count).reduce((sum, digit, place) => sum + digit * (count + 1 - place), 0) * 10) % 11 % 10;
    return all.length === 11 && new Set(all).size > 1 && check(9) === all[9] && check(10) === all[10];
  };
  const isDate = (text) => {
    const [day, month, year] = text.split("/").map(Number);
    const date = new Date(year, month - 1, day);
    return year > 1900 && date < new Date() && date.getMonth() === month - 1 && date.getDate() === day;
  };
  const wrong = (control) =>
    control.name === "about.cpf" ? !isCPF(control.value) : control.name === "about.birthDate" && !isDate(control.value);

  // ---- controls ----
  const text = (name, title, needed = false, mask = undefined, tag = "input") => {
    const control = make(tag, { name, "data-needed": needed, type: tag === "input" ? "text" : undefined, value: answers[name], placeholder: " " });
    if (tag === "textarea") control.value = answers[name] ?? "";
    if (mask) control.oninput = () => (control.value = masks[mask](control.value));
    return make("div", {}, make("div", { "data-testid": "test-component-textfield-label-container", class: "question" }, make("span", { "data-testid": "test-component-textfield-label" }, title),
      ...(needed ? [make("span", { "data-testid": "test-component-textfield-label-required" }, "*")] : [])), control);  // no label element
  };
  const select = (name, title, options, needed = false) => {
    const control = make("select", { name, "data-needed": needed }, make("option", { value: "" }, "Selecione"));
    setTimeout(async () => {
      await fetch(`${api}/lists`, { credentials: "include" }).catch(() => {});
      control.append(...options.map((option) => make("option", { value: option }, option)));
      if (answers[name]) control.value = answers[name];
    }, 300);
    return make("div", {}, make("label", {}, make("p", { style: "display:inline" }, title), needed ? "*" : ""), make("div", {}, control));
  };
  const levels = (name, subject, words) => make("div", {}, make("p", { class: "question" }, subject), make("div", {}, ...words.map((word, place) =>
    make("label", { class: "choice" }, make("input", { type: "radio", name, value: String(place), checked: answers[name] === String(place) }), word))));
  const file = (title) => make("div", {}, make("p", { class: "question" }, title), make("input", { type: "file", name: "file" }));
  // These have no names; the page itself sees to it that one radio excludes the others.
  const choice = (tag, id, title, options, type = "radio") => {
    const box = make(tag, {}, title, ...options.map((option, place) => make("label", { class: "choice" }, make("input", { type, id: id + place, value: option, onchange: (event) => {
      if (type === "radio") for (const other of box.querySelectorAll("input")) other.checked = other === event.target;
    } }), option)));
    return box;
  };

  const tabs = [
    { name: "sobre", title: "Sobre você", draw: () => [
      text("about.name", "Nome completo", true), text("about.cpf", "CPF", true, "cpf"), text("about.birthDate", "Data de nascimento", true, "date"),
      text("about.email", "E-mail", true), text("about.secondaryEmail", "E-mail secundário"), text("about.phone", "Celular", true, "phone"),
      text("about.zipCode", "CEP", false, "cep"), select("about.state", "Estado", states.Brazil, true), text("about.city", "Cidade", true)] },
    { name: "experiencia", title: "Experiência e formação", draw: () => [
      text("experience.0.company", "Empresa", true), text("experience.0.role", "Cargo", true),
      select("education.0.level", "Escolaridade", ["Ensino médio", "Ensino superior", "Pós-graduação", "Mestrado", "Doutorado"], true), text("education.0.institution", "Instituição de ensino"),
      file("Envie seu currículo para preencher os campos")] },
    { name: "habilidades", title: "Habilidades e idiomas", draw: () => [
      levels("skills.0.level", "SQL", ["Nenhum", "Básico", "Intermediário", "Avançado"]), levels("skills.1.level", "Conhecimento em Kubernetes", ["Nenhum", "Básico", "Intermediário", "Avançado"]),
      levels("languages.0.level", "Inglês", ["Nenhum", "Básico", "Intermediário", "Avançado", "Fluente"])] },
    { name: "outros", title: "Outras informações", last: true, draw: () => [
      text("other.salary", "Pretensão salarial", true, "money"), text("other.instagram", "Instagram"), text("other.facebook", "Facebook"), text("other.videoUrl", "Vídeo de apresentação"),
      choice("div", "hasRecommendation", make("p", { class: "question" }, "Você foi indicado por alguém da empresa?"), ["Sim", "Não"]),
      make("ol", {}, make("li", {}, "Por que você quer esta vaga?", make("textarea", { name: "other.killerQuestions.0", "data-needed": true })),
        choice("li", "killerQuestionSingle_", "Você pode trabalhar em regime CLT?", ["Sim", "Não"]), choice("li", "killerQuestionMultiple_", "Em quais turnos você pode trabalhar?", ["Manhã", "Tarde", "Noite"], "checkbox"))] },
  ];

  const go = (name) => {
    const address = new URL(location.href);
    if (name) address.searchParams.set("aba", name);
    history.pushState(null, "", address);
    show();
  };
  const alerts = (words) => make("div", { role: "alert", class: "general" }, words);
  const toast = (words) => {
    const box = make("div", { class: "toast", style: "position:fixed;right:1rem;top:1rem;padding:1rem;color:#fff;background:#c81e1e" }, words);
    document.body.append(box);
    setTimeout(() => box.remove(), 6000);
  };

  // By the page's own names only, and what the controls without one hold.
  const collect = (form) => ({ ...standIn.object(standIn.answers(form).filter(([name]) => /\.|^(captcha|late_question)$/.test(name))), ...unnamed(form) });
  const unnamed = (form) => Object.fromEntries([["other.recommendation", "[id^=hasRecommendation]"], ["other.killerQuestions.1", "[id^=killerQuestionSingle_]"], ["other.killerQuestions.2", "[id^=killerQuestionMultiple_]"]]
    .map(([name, selector]) => [name, [...form.querySelectorAll(selector)].filter((box) => box.checked).map((box) => box.value)]).filter(([, values]) => values.length));

  function show() {
    const name = new URL(location.href).searchParams.get("aba") ?? "sobre";
    if (name === "review") return review();
    const place = tabs.findIndex((tab) => tab.name === name);
    const tab = tabs[place];
    const button = make("button", { type: tab.last && "submit" }, tab.last ? "Salvar e revisar" : "Avançar");
    const form = make("form", { novalidate: true }, make("h2", {}, tab.title), ...tab.draw(), button);
    const leave = async () => {
      form.querySelectorAll("[role=alert]").forEach((old) => old.remove());
      const groups = new Set([...form.querySelectorAll("input[type=radio][name^=skills]")].map((radio) => radio.name));
      const missing = [...[...form.querySelectorAll("[data-needed], [required]")].filter((control) => !control.value.trim()), ...[...groups].filter((group) => !form.querySelector(`[name="${group}"]:checked`)).map((group) => form.querySelector(`[name="${group}"]`))];
      for (const control of missing) control.closest("div").append(make("span", { role: "alert" }, "Campo obrigatório"));
      const invalid = [...form.querySelectorAll("input")].filter((control) => control.value && wrong(control));
      for (const control of invalid) control.closest("div").append(make("span", { role: "alert" }, control.name === "about.cpf" ? "CPF inválido" : "Data inválida"));
      if (missing.length || invalid.length) return button.before(alerts("Você ainda possui campos obrigatórios"));
      Object.assign(answers, collect(form));
      if (!tab.last) return go(tabs[place + 1].name);
      const answer = await standIn.send(`${api}/applicants`, { vacancy: application.vacancy, answers }).catch(() => ({ status: 0 }));
      if (answer.status !== 200) return toast("Houve uma falha ao salvar os dados");
      go("review");
    };
    form.onsubmit = (event) => (event.preventDefault(), leave());
    root.replaceChildren(make("nav", {}, ...tabs.map((each) => make("span", { style: `margin-right:1rem;${each === tab ? "font-weight:600" : ""}` }, each.title))), form);
    scrollTo(0, 0);
  }

  function review() {
    const finish = make("button", { type: "button", "data-sends": true, onclick: async () => {
      const extra = standIn.object(standIn.answers(root));
      const answer = await standIn.send(`${api}/applicants/apply-job`, { vacancy: application.vacancy, ...extra }).catch(() => ({ status: 0 }));
      if (answer.status !== 200 || answer.problem) return toast(answer.status === 409 ? "O CPF informado está vinculado ao e-mail de outra conta" : "Falha ao finalizar a candidatura");
      if (answer.thankYou) return (location.href = answer.thankYou);
      root.replaceChildren(make("h2", {}, "Candidatura efetuada com sucesso!"), make("p", {}, "Boa sorte!"));
    } }, application.profiler !== "ok" ? "Salvar e continuar" : application.vacancy.endsWith("5") ? "Enviar candidatura" : "Salvar e Finalizar");
    root.replaceChildren(make("h2", {}, "Revise seu currículo"), ...Object.values(answers).flat().filter(Boolean).map((value) => make("p", {}, value)), finish);
  }

  if (application.sent) return root.replaceChildren(make("h2", {}, "Candidatura efetuada com sucesso!"));
  if (application.notice)
    root.replaceChildren(make("div", { role: "dialog" }, make("p", {}, application.notice), make("p", {}, "Deseja continuar?"), make("button", { type: "button", class: "plain" }, "Voltar"), make("button", { type: "button", onclick: show }, "Continuar")));
  else show();
})();
