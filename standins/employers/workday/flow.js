// The way through an application: the choice how to apply, the account, the steps. Every step is saved when it is left,
// and a later visit goes on where the last one ended. All of it is drawn by scripts, a moment after the page has come.
(() => {
  const main = document.querySelector("main");
  const path = location.pathname;
  const site = path.replace(/\/(job|login|jobTasks)(\/.*)?$/, "");
  const posting = path.replace(/\/apply(\/.*)?$/, "");
  const asked = new URLSearchParams(location.search);
  const dialog = (id, name, ...content) => document.body.append(make("div", A(id, { class: "dialog", role: "dialog", "aria-label": name }), make("div", {}, ...content)));

  // ---- the posting ----
  const choice = () => dialog("wd-popup-frame", t("Start Your Application", "Inicie sua candidatura"),
    make("button", A("closeButton", { type: "button", class: "plain", "aria-label": t("Close", "Fechar"), onclick: (event) => event.target.closest("[role=dialog]").remove() }), "×"),
    make("h2", {}, t("Start Your Application", "Inicie sua candidatura")),
    ...[["autofillWithResume", t("Autofill with Resume", "Preencher com o currículo")], ["applyManually", t("Apply Manually", "Candidatar-se manualmente")], ["useMyLastApplication", t("Use My Last Application", "Usar minha última candidatura")]]
      .map(([id, text]) => make("a", A(id, { class: "button", role: "button", href: `${posting}/apply/${id}` }), text)),
    make("iframe", A("applyWithLinkedIn", { title: "LinkedIn", srcdoc: "Apply with LinkedIn" })));
  const drawPosting = () => main.replaceChildren(make("div", A("jobPostingPage"), make("h2", A("jobPostingHeader"), application.title),
    make("a", A("adventureButton", { class: "button", role: "button", href: `${posting}/apply`, onclick: (event) => (event.preventDefault(), setTimeout(choice, 150)) }), t("Apply", "Candidatar-se")),
    make("div", A("jobPostingDescription"), document.getElementById("description").content)));

  // ---- the frame around the steps and the account ----
  const bar = make("ol", A("progressBar"));
  const inside = make("div");
  const footer = make("div", A("pageFooter"));
  const frame = make("div", A("applyFlowPage"), make("button", A("backToJobPosting", { type: "button", role: "link", class: "plain", onclick: () => (location.href = posting) }), t("Back to Job Posting", "Voltar para a vaga")),
    make("h2", A("jobTitleHeading"), application.title), bar, inside);
  const accountStep = application.account || guests ? [] : [t("Create Account/Sign In", "Criar conta/Entrar")];
  const titles = [...accountStep, ...steps.map((step) => step.title)];
  const drawBar = (place) => bar.replaceChildren(...titles.map((title, index) => {
    const state = index < place ? "Completed" : index === place ? "Active" : "Inactive";
    return make("li", A(`progressBar${state}Step`), make("label", {}, state === "Active" ? t(`current step ${index + 1} of ${titles.length}`, `etapa atual ${index + 1} de ${titles.length}`) : `${index + 1}`), make("label", {}, title));
  }));

  // ---- the account ----
  // Workday lays an invisible element over its buttons, which takes the click.
  const filtered = (id, text) => {
    const button = make("button", A(id, { type: "submit", tabindex: "-2", "aria-hidden": "true" }), text);
    return make("div", A("noCaptchaWrapper"), make("div", A("click_filter", { role: "button", tabindex: "0", "aria-label": text, onclick: () => button.form.requestSubmit(button) })), button);
  };
  const field = (id, label, type, more = {}) => {
    const input = make("input", A(id, { id: `input-${nextNumber()}`, type, "aria-required": "true", autocomplete: "off", ...more }));
    return make("div", A(`formField-${id}`), make("label", { for: input.id }, label, "*"), input);
  };
  const complaint = (text, creating) => [make("div", A("errorMessage", { role: "alert" }), text),
    ...(creating ? [] : [make("p", A("informationalBlurbText"), t("Still can't sign in? If you created an account recently, your account may need verification.", "Ainda não consegue entrar? Se você criou a conta há pouco, talvez ela precise de verificação."))])];
  const verifyFirst = (problem) => problem
    ? complaint(t("Verify your account before you sign in, or request a new email.", "Verifique sua conta antes de entrar ou peça um novo e-mail."))
    : [make("p", A("alertMessage", { role: "alert" }), t("An email has been sent to you. Please verify your account.", "Enviamos um e-mail para você. Verifique sua conta."))];
  // The form alone; `more` stands above it. That a wrong password has the hint about verification below it is a guess.
  const accountForm = (kind, place, more = [], email = "") => {
    const creating = kind === "create";
    const title = creating ? t("Create Account", "Criar conta") : t("Sign In", "Entrar");
    const link = (id, text, next) => make("button", A(id, { type: "button", class: "plain", onclick: () => accountForm(next, place) }), text);
    const draw = (...content) => place.replaceChildren(make("div", A("signInContent"), make("h3", { id: "authViewTitle" }, title), ...content), make("div", { class: "hidden-field" }, make("input", A("beecatcher", { name: "website", tabindex: "-1" }))));
    // Seen on no page, only remembered.
    if (kind === "chooser")
      return draw(...more, make("button", A("GoogleSignInButton", { type: "button", class: "plain" }), t("Sign in with Google", "Entrar com o Google")),
        link("SignInWithEmailButton", t("Sign in with email", "Entrar com e-mail"), "signIn"), link("createAccountLink", t("Create Account", "Criar conta"), "create"));
    const form = make("form", A("signInFormo", { novalidate: true }), field("email", t("Email Address", "E-mail"), "text", { value: email, disabled: email !== "" }), field("password", t("Password", "Senha"), "password"),
      ...(creating ? [field("verifyPassword", t("Verify New Password", "Confirmar nova senha"), "password")] : []),
      // The same holds for this box.
      ...(creating && shared ? [make("div", {}, make("input", A("createAccountCheckbox", { type: "checkbox", id: "agreed" })), make("label", { for: "agreed", class: "choice" }, t("I agree to the privacy statement.", "Concordo com a declaração de privacidade.")))] : []),
      filtered(creating ? "createAccountSubmitButton" : "signInSubmitButton", title));
    form.onsubmit = async (event) => {
      event.preventDefault();
      const value = (id) => form.querySelector(`[data-automation-id=${id}]`).value.trim();
      const refuse = (text) => accountForm(kind, place, complaint(text, creating));
      if (!value("email") || !value("password")) return refuse(t("Email address and password are required.", "E-mail e senha são obrigatórios."));
      if (creating && value("password") !== value("verifyPassword")) return refuse(t("The passwords do not match.", "As senhas não coincidem."));
      if (creating && shared && !form.querySelector("[data-automation-id=createAccountCheckbox]").checked) return refuse(t("Please agree to the privacy statement.", "Concorde com a declaração de privacidade."));
      const answer = await standIn.send(`${site}/${creating ? "register" : "login"}`, { email: value("email"), password: value("password"), website: document.querySelector("[name=website]").value });
      if (answer.problem) return refuse(answer.problem);
      const next = asked.get("redirect") ?? path;
      if (answer.verify) location.href = `${site}/login?redirect=${encodeURIComponent(next)}&${creating ? "created" : "unverified"}`;
      else if (answer.signInNext) accountForm("signIn", place);
      else location.href = next;
    };
    draw(...(creating ? [make("div", A("passwordRulesList"), t("8 characters, a capital, a digit and a special character", "8 caracteres, maiúscula, número e caractere especial"))] : []), ...more, form,
      creating ? link("signInLink", t("Sign In", "Entrar"), "signIn") : link("createAccountLink", t("Create Account", "Criar conta"), "create"),
      make("button", A("forgotPasswordLink", { type: "button", class: "plain" }), t("Forgot your password?", "Esqueceu a senha?")));
  };
  const account = (kind) => {
    drawBar(0);
    footer.remove();
    main.replaceChildren(frame);
    accountForm(kind, inside);
  };

  // ---- the steps ----
  const needing = (drawn) => drawn.flatMap((each) => (each.inner ? each.inner() : each.fields ? needing(each.fields) : each.name ? [each] : []));
  const button = (id, text, onclick, more = {}) => make("button", A(id, { type: "button", onclick, ...more }), text);
  const wizard = (place) => {
    const step = steps[place];
    const last = place === steps.length - 1;
    drawBar(accountStep.length + place);
    footer.remove();
    // Seen on no page, only remembered.
    inside.replaceChildren(...(shared ? [make("div", A("applyFlowLoadingPage"), t("Loading", "Carregando"))] : []));
    main.replaceChildren(frame);
    setTimeout(() => {
      const drawn = step.draw();
      const saved = application.saved[step.id] ?? {};
      drawn.restore?.(saved);
      // The answers come back, but not that the terms were accepted.
      for (const widget of drawn.flatMap((each) => (each.inner ? [each] : fieldsOf(each)))) if (saved[widget.name] && !widget.name.startsWith("termsAndConditions")) widget.write(saved[widget.name]);
      const body = make("div", A(step.id));
      const errors = make("div");
      // Some steps stand there before their fields do, and the way on is open meanwhile.
      const fill = () => body.replaceChildren(...drawn);
      const slow = standIn.obstacles.has("slow-parts");
      if (step.late) body.append(make("h4", {}, step.title), make("div", {}, t("Loading", "Carregando")));
      if (step.late || slow) setTimeout(fill, slow ? 2500 : 1000);
      else fill();

      const go = async (event) => {
        event.target.disabled = true;
        errors.replaceChildren();
        const wrong = await leave(drawn, step, last);
        if (!body.isConnected) return;
        event.target.disabled = false;
        if (!wrong) return last || wizard(place + 1);
        errors.replaceChildren(make("h3", {}, make("button", { type: "button", class: "plain", "aria-expanded": "true" }, t("Errors Found", "Erros encontrados"))),
          make("div", A("errorHeading"), make("ol", {}, ...wrong.map(([label, text]) => make("li", {}, make("button", { type: "button", class: "plain" }, t(`Error - ${label}`, `Erro - ${label}`)), make("div", {}, text))))));
        scrollTo(0, 0);
      };
      inside.replaceChildren(make("h3", {}, step.title), errors, body);
      footer.replaceChildren(...(place ? [button("pageFooterBackButton", t("Back", "Voltar"), () => wizard(place - 1), { class: "plain" })] : []),
        button("pageFooterNextButton", step.next ?? (guests ? t("Next", "Avançar") : t("Save and Continue", "Salvar e continuar")), go, { "data-sends": last }));
      frame.append(footer);
      scrollTo(0, 0);
    }, 300);
  };

  // Saves or sends; answers what is wrong: pairs of a field and a sentence.
  const leave = async (drawn, step, last) => {
    const wrong = [];
    for (const widget of last ? [] : needing(drawn)) {
      const control = widget.querySelector("[aria-required], button, input");
      widget.querySelector("[data-automation-id=inputAlert]")?.remove();
      control?.removeAttribute("aria-invalid");
      if (!widget.needed || widget.read().length) continue;
      const text = t(`The field ${widget.label} is required and must have a value.`, `O campo ${widget.label} é obrigatório e deve ter um valor.`);
      widget.append(make("p", A("inputAlert", { id: `error1-${widget.name}`, class: "error" }), t(`Error: ${text}`, `Erro: ${text}`)));
      control?.setAttribute("aria-invalid", "true");
      wrong.push([widget.label, text]);
    }
    if (wrong.length) return wrong;
    const answers = last ? {} : Object.fromEntries(drawn.flatMap((each) => (each.inner ? [each] : fieldsOf(each))).map((widget) => [widget.name, widget.read()]));
    const more = standIn.object(standIn.answers(footer));
    const answer = await standIn.send(`${application.api}/${last ? "submit" : step.id}`, { answers, ...more }, last ? "POST" : "PUT").catch(() => ({ problem: t("Something went wrong.", "Algo deu errado.") }));
    if (answer.status === 401) return account("signIn");
    if (answer.problem) return [[step.title, answer.problem]];
    application.saved = answer.saved ?? application.saved;
    sessionStorage.email = application.account || application.saved.applyFlowMyInfoPage?.["emailAddress--emailAddress"] || "";
    if (last) location.href = answer.thankYou ?? (application.account ? `${site}/jobTasks/completed/application` : `${site}?Job_Application_ID=${application.id}`);
  };

  // ---- the end ----
  // Without an account the career site's first page shows again, and offers to make one.
  const home = (title) => main.replaceChildren(make("h2", {}, title), make("a", { href: `${site}/job/Lisbon/Clerk_R-7` }, "Clerk"));
  const thankWithoutAccount = () => {
    const form = make("div");
    dialog("popUpDialog", t("Congratulations!", "Parabéns!"), make("h1", {}, t("Congratulations!", "Parabéns!")), make("p", {}, t("You are one step closer to working with us.", "Você está um passo mais perto de trabalhar conosco.")), form);
    accountForm("create", form, [], sessionStorage.email || "you@example.com");
  };

  // The page's own banner is only remembered, by the names of its buttons.
  const nameBanner = () => {
    const banner = document.getElementById("onetrust-banner-sdk");
    banner?.removeAttribute("id");
    ["legalNoticeAcceptButton", "legalNoticeDeclineButton"].forEach((id, place) => {
      const choice = banner?.querySelectorAll("button")[place];
      choice?.removeAttribute("id");
      choice?.setAttribute("data-automation-id", id);
    });
  };

  const draw = () => {
    nameBanner();
    if (path.endsWith("/login")) return accountForm("signIn", main, asked.has("created") ? verifyFirst(false) : asked.has("unverified") ? verifyFirst(true) : []);
    if (path.includes("/jobTasks/")) {
      home(t("Candidate Home", "Página do candidato"));
      return setTimeout(() => dialog("candidateHomeTaskModal", "", make("h2", {}, t("Application Submitted", "Candidatura enviada")), button("returnToHome", t("Return to Home", "Voltar ao início"), () => {})), 300);
    }
    if (asked.has("Job_Application_ID")) {
      home(t("Search for Jobs", "Buscar vagas"));
      return setTimeout(thankWithoutAccount, 300);
    }
    // The words are remembered.
    if (application.closed) return main.replaceChildren(make("h2", {}, t("The page you are looking for doesn't exist.", "A página que você procura não existe.")), make("a", { class: "button", href: site }, t("Search for Jobs", "Buscar vagas")));
    if (!path.includes("/apply")) return drawPosting();
    if (path.endsWith("/apply")) return drawPosting(), choice();
    // What shows then was seen on no page: perhaps with a name of its own, perhaps not.
    if (application.sent) return main.replaceChildren(make("div", shared ? {} : A("alreadyAppliedPage"), make("h2", {}, t("You've already applied for this job.", "Você já se candidatou a esta vaga."))));
    if (!application.account && !guests) return account(shared ? "chooser" : "create");
    // To open the steps begins a draft.
    if (!Object.keys(application.saved).length) standIn.send(`${application.api}/draft`, { answers: {} });
    wizard(steps.findIndex((step) => step.id === application.step) + 1);
  };
  setTimeout(draw, standIn.obstacles.has("slow-parts") ? 3000 : 200);
})();
