// The dialogs of the imitated pages: edit forms, invitations, conversations, notices.

let dialogs = 0;
function dialog(title, content, buttons, closed = () => {}) {
  const id = `dialog-${++dialogs}`;
  const box = renewed ? document.createElement("dialog") : h("div", { role: "dialog", class: "artdeco-modal" });
  if (renewed) box.setAttribute("open", "");
  box.setAttribute("aria-labelledby", id);
  const close = () => {
    box.remove();
    closed();
  };
  box.append(
    h("button", { type: "button", "aria-label": t("Dismiss", "Fechar"), onclick: close }, "×"),
    h("h2", { id }, title),
    ...content,
    h("footer", {}, buttons(close)),
  );
  document.body.append(box);
  return box;
}

function openNotice(title, text) {
  dialog(title, [h("p", {}, text)], close => [button(t("Got it", "Entendi"), close)]);
}

// ---- the member's own profile ------------------------------------------------------------------------------------

let fields = 0;
function field(label, value, { rows = 0, name = "", longest, required = false, list = false } = {}) {
  const id = `single-line-text-form-component-${++fields}`;
  const control = h(rows ? "textarea" : "input", {
    id,
    name,
    rows: rows || undefined,
    maxlength: longest,
    "aria-required": required ? "true" : undefined,
    role: list ? "combobox" : undefined,
    autocomplete: "off",
  });
  control.value = value;
  return [h("label", { for: id }, label + (required ? "*" : "")), control];
}

function openForm() {
  const path = location.pathname,
    me = world.me;
  // What was changed is sent under the fields' names; the first of them must not be empty.
  const form = (title, content, back, { to = "", save = t("Save", "Salvar"), always = "" } = {}) => {
    const problem = h("p", { role: "alert" });
    const box = dialog(
      title,
      [...content, problem],
      close => [
        button(save, async event => {
          const named = [...box.querySelectorAll("[name]")];
          if (named[0] && !named[0].value.trim()) return void (problem.textContent = t("Please fill this in", "Preencha este campo"));
          event.target.closest("button").disabled = true;
          for (const control of named) if (control.value !== before.get(control)) await deed(control.name, control.value, to);
          if (always) await deed(always, "");
          close();
          toast(t("Save was successful", "Salvo com sucesso"));
        }),
      ],
      () => {
        history.pushState(null, "", back);
        draw();
      },
    );
    const before = new Map([...box.querySelectorAll("[name]")].map(control => [control, control.value]));
    return box;
  };
  if (path.includes("/edit/forms/intro/"))
    form(
      t("Edit intro", "Editar apresentação"),
      [
        ...field(t("First name", "Nome"), "Nora", { required: true }),
        ...field(t("Last name", "Sobrenome"), "Vale", { required: true }),
        ...field(t("Headline", "Título"), kept("headline", me.headline), { rows: 2, name: "headline", longest: 220, required: true }),
        ...field(t("Country/Region", "País/Região"), "Portugal", { required: true }),
        ...field(t("City", "Cidade"), kept("location", "Lisbon"), { name: "location" }),
      ],
      `/in/${me.slug}/`,
    );
  else if (path.includes("/edit/forms/summary/"))
    form(
      t("Edit about", "Editar seção Sobre"),
      [
        h(
          "p",
          {},
          t(
            "You can write about your years of experience, industry, or skills.",
            "Você pode falar sobre seus anos de experiência, setor ou competências.",
          ),
        ),
        h("textarea", { name: "about", rows: 8, "aria-label": renewed ? undefined : t("Edit about", "Sobre") }, kept("about", me.about)),
      ],
      `/in/${me.slug}/`,
    );
  else if (/\/(details\/experience\/edit\/forms|edit\/forms\/position)\/\d/.test(path)) {
    const role = me.experience.find(r => path.includes(`/${r.id}/`));
    if (role)
      form(
        t("Edit experience", "Editar experiência"),
        [
          ...field(t("Title", "Cargo"), role.title, { required: true }),
          ...field(t("Company or organization", "Empresa ou organização"), role.company, { required: true }),
          ...field(t("Description", "Descrição"), kept("experience", role.text, role.id), { rows: 5, name: "experience", longest: 2000 }),
        ],
        `/in/${me.slug}/details/experience/`,
        { to: role.id },
      );
  } else if (path.includes("/details/skills/edit/forms/new")) {
    const box = form(
      t("Add skill", "Adicionar competência"),
      [...field(t("Skill", "Competência"), "", { name: "skill", required: true, list: true, longest: 80 })],
      `/in/${me.slug}/details/skills/`,
    );
    const input = box.querySelector("input");
    const list = h("ul", { role: "listbox", class: "typeahead", hidden: true });
    input.after(list);
    input.oninput = () => {
      // it lies over Save until somebody chooses or leaves
      list.hidden = !input.value;
      list.replaceChildren(
        ...[input.value, `${input.value} Development`].map(text =>
          h(
            "li",
            {
              role: "option",
              onmousedown: () => {
                input.value = text;
                list.hidden = true;
              },
            },
            text,
          ),
        ),
      );
    };
    input.onblur = () => {
      list.hidden = true;
    };
  } else if (path.includes("/details/projects/edit/forms/new"))
    form(
      t("Add project", "Adicionar projeto"),
      [
        ...field(t("Project name", "Nome do projeto"), "", { name: "project", required: true }),
        ...field(t("Description", "Descrição"), "", { rows: 4, name: "description" }),
      ],
      `/in/${me.slug}/details/projects/`,
    );
  else if (path.includes("/details/languages/edit/forms/new"))
    form(
      t("Add language", "Adicionar idioma"),
      [
        ...field(t("Language", "Idioma"), "", { name: "language", required: true }),
        h("label", { for: "level" }, t("Proficiency", "Proficiência")),
        h("select", { id: "level" }, h("option", {}, t("Please select", "Selecione")), h("option", {}, "Elementary")),
      ],
      `/in/${me.slug}/details/languages/`,
    );
  else if (path.includes("/opportunities/job-opportunities/"))
    form(
      t("Add job preferences", "Adicionar preferências de vaga"),
      [...field(t("Job titles", "Cargos"), "", { name: "open_to_work", required: true, list: true })],
      `/in/${me.slug}/`,
      { save: t("Add to profile", "Adicionar ao perfil") },
    );
  else if (path.includes("/opportunities/internal-mobility/"))
    form(
      t("Open to internal opportunities", "Aberto a oportunidades internas"),
      [h("p", {}, t("Recruiters at your company can see this.", "Recrutadores da sua empresa podem ver isto."))],
      `/in/${me.slug}/`,
      { always: "internal_mobility" },
    );
}

// ---- other people ------------------------------------------------------------------------------------------------

function openInvitation(person) {
  if (state.email) {
    dialog(
      t(`Connect with ${person.name}`, `Conectar-se com ${person.name}`),
      [
        h(
          "p",
          {},
          t(
            `To verify this member knows you, please enter their email to connect.`,
            `Para verificar se este usuário conhece você, digite o e-mail dele para se conectar.`,
          ),
        ),
        ...field("Email", "", {}),
      ],
      close => [button(t("Send", "Enviar"), close)],
    );
    return;
  }
  const send = async (note, close) => {
    close();
    const answer = await deed("invitation", note, person.slug);
    if (answer.notice)
      return openNotice(
        answer.notice === "weekly-limit"
          ? renewed
            ? t("Invitation limit reached", "Limite de convites atingido")
            : t("You’ve reached the weekly invitation limit", "Você atingiu o limite semanal de convites")
          : t("You’re out of invitations for now", "Você não tem mais convites por enquanto"),
        t("Connections help you grow. Try again later.", "Tente novamente mais tarde."),
      );
    state.invited.push(person.slug);
    toast(t(`Your invitation to ${person.name} was sent.`, `Seu convite para ${person.name} foi enviado.`));
    draw();
  };
  const write = () => {
    if (state["note-quota"])
      return openNotice(
        t("You’re out of free personalized invitations", "Seus convites personalizados gratuitos acabaram"),
        t("Send unlimited personalized invites with Premium.", "Envie convites personalizados ilimitados com o Premium."),
      );
    const longest = state["short-notes"] ? 200 : 300;
    const note = h("textarea", {
      id: "custom-message",
      name: "message",
      rows: 4,
      maxlength: longest,
      "aria-label": t(`Please limit personal note to ${longest} characters.`, `Limite a nota pessoal a ${longest} caracteres.`),
    });
    dialog(
      t("Add a note to your invitation", "Adicione uma nota ao seu convite"),
      [
        h(
          "p",
          {},
          t("Personalize your invitation to ", "Personalize seu convite para "),
          h("strong", {}, person.name),
          t(" by including a note.", " incluindo uma nota."),
        ),
        note,
      ],
      close => [
        button(t("Cancel", "Cancelar"), close),
        button(t("Send", "Enviar"), () => send(note.value, close), { "aria-label": t("Send invitation", "Enviar convite") }),
      ],
    );
  };
  dialog(
    t("Add a note to your invitation?", "Adicionar uma nota ao seu convite?"),
    [h("p", {}, t("Personalize your invitation to ", "Personalize seu convite para "), h("strong", {}, person.name), ".")],
    close => [
      button(
        t("Add a note", "Adicionar nota"),
        () => {
          close();
          write();
        },
        { "aria-label": t("Add a note", "Adicionar nota") },
      ),
      button(t("Send without a note", "Enviar sem nota"), () => send("", close), { "aria-label": t("Send without a note", "Enviar sem nota") }),
    ],
  );
}

// A conversation opens beside those that are open already.
function openConversation(person) {
  const box = h("div", {
    role: "textbox",
    contenteditable: "true",
    "aria-multiline": "true",
    "aria-label": t("Write a message…", "Escreva uma mensagem…"),
    class: "msg-form__contenteditable",
  });
  const sent = h("ul", { class: "msg-s-message-list" }, h("li", {}, h("p", {}, t("Hello!", "Olá!"))));
  const send = async () => {
    const text = box.innerText.trim();
    if (!text) return;
    box.replaceChildren();
    await deed("message", text, person.slug);
    sent.append(h("li", {}, h("p", { style: "white-space: pre-wrap" }, text)));
  };
  box.onkeydown = event => {
    if (event.key === "Enter" && !event.shiftKey) {
      event.preventDefault();
      send();
    }
  };
  const bubble = h(
    "div",
    { role: "dialog", class: "msg-overlay-conversation-bubble", "aria-label": t(`Conversation with ${person.name}`, `Conversa com ${person.name}`) },
    h(
      "header",
      {},
      h("h2", {}, h("a", { href: "/in/ACoAAB1" }, person.name)),
      h("button", { type: "button", "aria-label": t("Close your conversation", "Fechar sua conversa"), onclick: () => bubble.remove() }, "×"),
    ),
    sent,
    box,
    button(t("Send", "Enviar"), send),
  );
  document.body.append(bubble);
}

setTimeout(draw, 80);
