// The way through an application: the choice how to apply, the account, the steps. Every step is saved when it is left,
// and a later visit goes on where the last one ended.
(() => {
  const root = document.getElementById("root");
  const posting = location.pathname.replace(/\/apply.*/, "");
  const site = posting.slice(0, posting.indexOf("/job/"));
  const message = (text) => [make("div", A("errorHeading", { role: "alert" }), t("Errors Found", "Erros encontrados")), make("div", A("errorMessage", { role: "alert" }), text)];
  // Workday lays an invisible element over its buttons, which takes the click.
  const filtered = (id, text) => {
    const button = make("button", A(id, { type: "submit", tabindex: "-2", "aria-hidden": "false" }), text);
    return make("div", { class: "button-box" }, button, make("div", A("click_filter", { role: "button", tabindex: "0", "aria-label": text, onclick: () => button.form.requestSubmit(button) })));
  };

  const choice = () => root.replaceChildren(make("div", A("applyAdventurePage"), make("h2", {}, t("Start Your Application", "Inicie sua candidatura")),
    make("a", A("autofillWithResume", { class: "button", role: "button", href: `${posting}/apply/autofillWithResume` }), t("Autofill with Resume", "Preencher com o currículo")),
    make("a", A("applyManually", { class: "button", role: "button", href: `${posting}/apply/applyManually` }), t("Apply Manually", "Candidatar-se manualmente")),
    make("a", A("useMyLastApplication", { class: "button", role: "button", href: `${posting}/apply/useMyLastApplication` }), t("Use My Last Application", "Usar minha última candidatura"))));

  // ---- the account ----
  const field = (id, label, type) => make("div", {}, make("label", { for: `input-${id}` }, label, "*"), make("input", A(id, { id: `input-${id}`, type, "aria-required": "true", autocomplete: "off" })));
  const account = (kind, notice = []) => {
    const creating = kind === "create";
    const link = (id, text, next) => make("button", A(id, { type: "button", class: "plain", onclick: () => account(next) }), text);
    if (kind === "chooser")
      return root.replaceChildren(make("div", A("signInContent"), make("h2", {}, t("Sign In", "Entrar")), ...notice,
        make("button", A("GoogleSignInButton", { type: "button", class: "plain" }), t("Sign in with Google", "Entrar com o Google")),
        link("SignInWithEmailButton", t("Sign in with email", "Entrar com e-mail"), "signIn"), link("createAccountLink", t("Create Account", "Criar conta"), "create")));
    const form = make("form", { novalidate: true }, field("email", t("Email Address", "E-mail"), "text"), field("password", t("Password", "Senha"), "password"),
      ...(creating ? [field("verifyPassword", t("Verify New Password", "Confirmar nova senha"), "password"),
        make("div", {}, make("input", A("createAccountCheckbox", { type: "checkbox", id: "agreed" })), make("label", { for: "agreed", style: "display:inline" }, t("I agree to the privacy statement.", "Concordo com a declaração de privacidade.")))] : []),
      make("div", { class: "hidden-field" }, make("label", { for: "website" }, "Enter website. This input is for robots only, do not enter if you're human."), make("input", A("beecatcher", { id: "website", name: "website", tabindex: "-1" }))),
      filtered(creating ? "createAccountSubmitButton" : "signInSubmitButton", creating ? t("Create Account", "Criar conta") : t("Sign In", "Entrar")));
    form.onsubmit = async (event) => {
      event.preventDefault();
      const value = (id) => form.querySelector(`[data-automation-id=${id}]`).value.trim();
      const refuse = (text) => account(kind, message(text));
      if (!value("email") || !value("password")) return refuse(t("Email address and password are required.", "E-mail e senha são obrigatórios."));
      if (creating && value("password") !== value("verifyPassword")) return refuse(t("The passwords do not match.", "As senhas não coincidem."));
      if (creating && !form.querySelector("[data-automation-id=createAccountCheckbox]").checked) return refuse(t("Please agree to the privacy statement.", "Concorde com a declaração de privacidade."));
      const answer = await standIn.send(`${site}/${creating ? "register" : "login"}`, { email: value("email"), password: value("password"), website: value("beecatcher") });
      if (answer.problem) return refuse(answer.problem);
      if (answer.notice) return account("signIn", [make("div", A("alertMessage", { role: "alert" }), answer.notice)]);
      if (answer.signInNext) return account("signIn");
      location.reload();
    };
    root.replaceChildren(make("div", A("signInContent"), make("h2", {}, creating ? t("Create Account", "Criar conta") : t("Sign In", "Entrar")), ...notice, form,
      creating ? link("signInLink", t("Sign In", "Entrar"), "signIn") : link("createAccountLink", t("Create Account", "Criar conta"), "create")));
  };

  // ---- the steps ----
  const inner = (widget) => (widget.inner ? widget.inner() : widget.fields ?? [widget]);
  const wizard = (place) => {
    const step = steps[place];
    const last = place === steps.length - 1;
    root.replaceChildren(make("div", A("applyFlowLoadingPage"), t("Loading", "Carregando")));
    setTimeout(() => {
      const drawn = step.draw();
      const saved = application.saved[step.id] ?? {};
      drawn.restore?.(saved);
      for (const widget of drawn.flatMap((each) => each.fields ?? [each])) if (saved[widget.name]) widget.write(saved[widget.name]);
      const text = (value) => (String(value).includes("/attachment/") ? decodeURIComponent(String(value).split("/").pop()) : Array.isArray(value) ? value.map(text).join("; ") : typeof value === "object" ? Object.values(value).map(text).join(", ") : value);
      const review = last ? Object.values(application.saved).flatMap((answers) => Object.values(answers).map((value) => make("p", {}, text(value)))) : [];
      const body = make("div", A(step.id), make("h2", {}, step.title), make("div", A("errors")));
      const fill = () => body.append(...drawn, ...review);
      if (standIn.obstacles.has("slow-parts")) setTimeout(fill, 3500);
      else fill();

      const go = async (event) => {
        event.target.disabled = true;
        body.querySelector("[data-automation-id=errors]").replaceChildren();
        const problem = await leave(drawn, step, last);
        if (!body.isConnected) return;
        event.target.disabled = false;
        if (!problem) return last || wizard(place + 1);
        body.querySelector("[data-automation-id=errors]").replaceChildren(...message(problem));
        scrollTo(0, 0);
      };
      root.replaceChildren(make("ol", A("progressBar", { style: "display:flex;gap:1.5rem;padding-left:1rem" }), ...steps.map((each, index) => make("li", A(index === place ? "progressBarActiveStep" : "progressBarInactiveStep"), each.title))), body,
        make("footer", {}, ...(place ? [make("button", A("pageFooterBackButton", { type: "button", class: "plain", onclick: () => wizard(place - 1) }), t("Back", "Voltar"))] : []),
          make("button", A("pageFooterNextButton", { type: "button", "data-sends": last, onclick: go }), last ? t("Submit", "Enviar") : t("Save and Continue", "Salvar e continuar"))));
      scrollTo(0, 0);
    }, 300);
  };

  // Saves or sends; answers what is wrong.
  const leave = async (drawn, step, last) => {
    const wrong = [];
    for (const widget of drawn.flatMap(inner)) {
      widget.querySelector("[data-automation-id=inputAlert]")?.remove();
      if (!widget.needed || widget.read().length) continue;
      const text = t(`The field ${widget.label} is required and must have a value.`, `O campo ${widget.label} é obrigatório e deve ter um valor.`);
      widget.append(make("div", A("inputAlert", { class: "error" }), text));
      wrong.push(text);
    }
    if (wrong.length) return wrong.join(" ");
    const answers = Object.fromEntries(drawn.flatMap((each) => each.fields ?? [each]).map((widget) => [widget.name, widget.read()]));
    const more = standIn.object(standIn.answers(root.querySelector("footer")));
    const answer = await standIn.send(`${application.api}/${last ? "submit" : step.id}`, { answers, ...more }, last ? "POST" : "PUT").catch(() => ({ problem: t("Something went wrong.", "Algo deu errado.") }));
    if (answer.status === 401) return account("chooser");
    if (answer.problem) return answer.problem;
    application.saved = answer.saved ?? application.saved;
    if (last) location.href = answer.thankYou ?? `${site}/jobTasks/completed/application?Job_Application_ID=${application.id}`;
  };

  if (!location.pathname.includes("/apply")) return;
  if (location.pathname.endsWith("/apply")) choice();
  else if (application.sent) root.replaceChildren(make("div", A("alreadyAppliedPage"), make("h2", {}, t("You've already applied for this job.", "Você já se candidatou a esta vaga."))));
  else if (application.account || application.open) wizard(steps.findIndex((step) => step.id === application.step) + 1);
  else account(application.shared ? "create" : "chooser");
})();
