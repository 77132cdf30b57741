// The forms and dialogs of the imitated pages: edit forms, invitations, conversations, notices.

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

function openNotice(title, text, closed) {
  dialog(title, [h("p", {}, text)], close => [button(t("Got it", "Entendi"), close)], closed);
}

// ---- the member's own profile ------------------------------------------------------------------------------------

// Which form an address leads to. Each build knows its own.
function formAt(path) {
  const forms = renewed
    ? {
        intro: /\/edit\/intro\//,
        about: /\/edit\/forms\/summary\/new\//,
        position: /\/edit\/forms\/position\/\d/,
        skill: /^\/in\/[^/]+\/skills\/edit\/forms\/new/,
        project: /\/edit\/forms\/project\/new/,
      }
    : {
        intro: /\/edit\/forms\/intro\//,
        about: /\/edit\/forms\/summary\//,
        position: /\/details\/experience\/edit\/forms\/\d/,
        skill: /\/details\/skills\/edit\/forms\/new/,
        project: /\/details\/projects\/edit\/forms\/new/,
      };
  const both = { language: /\/details\/languages\/edit\/forms\/new/, work: /\/opportunities\/job-opportunities\//, internal: /\/opportunities\/internal-mobility\// };
  return Object.entries({ ...forms, ...both }).find(([, place]) => place.test(path))?.[0] || "";
}

// A form of the newer build stands in the page itself.
function panel(title, content, buttons, closed) {
  const box = h("section", {}, h("h2", {}, title), ...content, h("footer", {}, buttons(closed)));
  document.querySelector("main").replaceChildren(box);
  return box;
}

// Left on, it tells all connections what was saved.
function notifyNetwork() {
  const label = t("Notify network", "Notificar a rede");
  if (!renewed) return [h("input", { type: "checkbox", role: "switch", id: "notify", checked: true }), h("label", { for: "notify" }, label)];
  const control = h("button", { type: "button", role: "switch", "aria-checked": "true", "aria-labelledby": "notify" });
  control.onclick = () => control.setAttribute("aria-checked", String(control.getAttribute("aria-checked") !== "true"));
  return [h("div", {}, h("p", { id: "notify" }, label), control)];
}
const notifies = box => !!box.querySelector("[role=switch]:checked, [role=switch][aria-checked=true]");

function richText(label, value, name) {
  const box = h("div", { role: "textbox", contenteditable: "true", "aria-multiline": "true", "aria-label": label, name });
  box.append(...value.split("\n").map(line => h("p", {}, line || h("br"))));
  return [h("p", {}, label), box];
}
const written = control => control.value ?? control.innerText.trim();

// What is typed counts only once one of the suggestions was picked. They come a moment later, and lie over what is below.
function suggesting(control, suggest) {
  const list = h("ul", { role: "listbox", class: "typeahead", hidden: true });
  const options = () =>
    suggest(control.value).map(text =>
      h(
        "li",
        {
          role: "option",
          onmousedown: event => {
            event.preventDefault();
            control.value = text;
            control.dataset.picked = text;
            list.hidden = true;
          },
        },
        text,
      ),
    );
  control.after(list);
  control.dataset.picked = control.value;
  control.oninput = () =>
    setTimeout(() => {
      list.hidden = !control.value;
      list.replaceChildren(...options());
    }, 150);
  control.onblur = () => {
    list.hidden = true;
  };
}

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
    me = world.me,
    which = formAt(path);
  // What was changed is sent under the fields' names; the first of them must not be empty.
  const form = (title, content, back, { to = "", save = t("Save", "Salvar"), always = "" } = {}) => {
    const problem = h("p", { role: "alert" });
    const box = (renewed ? panel : dialog)(
      title,
      [...content, problem],
      close => [
        button(save, async event => {
          const named = [...box.querySelectorAll("[name]")];
          if (named[0] && !written(named[0]).trim()) return void (problem.textContent = t("Please fill this in", "Preencha este campo"));
          if (named.some(control => control.dataset.picked !== undefined && control.dataset.picked !== control.value))
            return void (problem.textContent = t("Please choose from the list", "Escolha uma opção da lista"));
          event.target.closest("button").disabled = true;
          for (const control of named)
            if (written(control) !== before.get(control)) await deed(control.getAttribute("name"), written(control), to);
          if (notifies(box)) await deed("told everybody", "", to);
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
    const before = new Map([...box.querySelectorAll("[name]")].map(control => [control, written(control)]));
    return box;
  };
  if (which === "intro") {
    const box = form(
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
    suggesting(box.querySelector("[name=location]"), text => [`${text}, Portugal`, `${text} Alegre, Brazil`]);
  } else if (which === "about")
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
  else if (which === "position") {
    const role = me.experience.find(r => path.includes(`/${r.id}/`));
    if (role)
      form(
        t("Edit experience", "Editar experiência"),
        [
          ...field(t("Title", "Cargo"), role.title, { required: true }),
          ...field(t("Company or organization", "Empresa ou organização"), role.company, { required: true }),
          ...(renewed
            ? richText(t("Description", "Descrição"), kept("experience", role.text, role.id), "experience")
            : field(t("Description", "Descrição"), kept("experience", role.text, role.id), { rows: 5, name: "experience", longest: 2000 })),
          ...notifyNetwork(),
        ],
        `/in/${me.slug}/details/experience/`,
        { to: role.id },
      );
  } else if (which === "skill") {
    const box = form(
      t("Add skill", "Adicionar competência"),
      [...field(t("Skill", "Competência"), "", { name: "skill", required: true, list: true, longest: 80 })],
      `/in/${me.slug}/details/skills/`,
    );
    suggesting(box.querySelector("input"), text => [`${text} Development`, text]);
  } else if (which === "project")
    form(
      t("Add project", "Adicionar projeto"),
      [
        ...field(t("Project name", "Nome do projeto"), "", { name: "project", required: true }),
        ...field(t("Description", "Descrição"), "", { rows: 4, name: "description" }),
      ],
      `/in/${me.slug}/details/projects/`,
    );
  else if (which === "language")
    form(
      t("Add language", "Adicionar idioma"),
      [
        ...field(t("Language", "Idioma"), "", { name: "language", required: true }),
        h("label", { for: "level" }, t("Proficiency", "Proficiência")),
        h("select", { id: "level" }, h("option", {}, t("Please select", "Selecione")), h("option", {}, "Elementary")),
      ],
      `/in/${me.slug}/details/languages/`,
    );
  else if (which === "work")
    form(
      t("Add job preferences", "Adicionar preferências de vaga"),
      [...field(t("Job titles", "Cargos"), "", { name: "open_to_work", required: true, list: true })],
      `/in/${me.slug}/`,
      { save: t("Add to profile", "Adicionar ao perfil") },
    );
  else if (which === "internal")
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
  dialog(
    t("Add a note to your invitation?", "Adicionar uma nota ao seu convite?"),
    [h("p", {}, t("Personalize your invitation to ", "Personalize seu convite para "), h("strong", {}, person.name), ".")],
    close => [
      button(
        t("Add a note", "Adicionar nota"),
        () => {
          close();
          if (!renewed) return writeNote(person, sendInvitation);
          document.body.append(h("iframe", { src: `/preload/custom-invite/?vanityName=${encodeURIComponent(person.slug)}` }));
        },
        { "aria-label": t("Add a note", "Adicionar nota") },
      ),
      button(t("Send without a note", "Enviar sem nota"), () => sendInvitation(person, "", close), { "aria-label": t("Send without a note", "Enviar sem nota") }),
    ],
  );
}

async function sendInvitation(person, note, close) {
  close();
  const answer = await deed("invitation", note, person.slug);
  if (answer.notice && answer.notice !== "near-limit")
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
  if (answer.notice)
    openNotice(
      renewed
        ? t("You’re approaching the weekly invitation limit", "Você está se aproximando do limite semanal de convites")
        : t("You’re close to the weekly invitation limit", "Você está perto do limite semanal de convites"),
      t(
        "Once you’ve reached the weekly invitation limit, you can’t invite anybody until next week.",
        "Quando atingir o limite semanal de convites, você só poderá convidar alguém na semana que vem.",
      ),
    );
}

function writeNote(person, send, closed = () => {}) {
  if (state["note-quota"])
    return openNotice(
      t("Send unlimited personalized invites with Premium", "Envie convites personalizados ilimitados com o Premium"),
      t("You’re out of free custom notes.", "Suas notas personalizadas gratuitas acabaram."),
      closed,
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
      button(t("Send", "Enviar"), () => send(person, note.value, close), { "aria-label": t("Send invitation", "Enviar convite") }),
    ],
    closed,
  );
}

// The newer build shows the dialog with the note in a frame of its own. What he does there is done by the page around it.
function openNote() {
  const person = world.people.find(one => one.slug === new URLSearchParams(location.search).get("vanityName"));
  document.getElementById("app").replaceChildren();
  writeNote(person, (_, note, close) => parent.sendInvitation(person, note, close), () => frameElement.remove());
}

function acceptInvitation(person) {
  dialog(
    t("Take care when connecting", "Tenha cuidado ao se conectar"),
    [h("p", {}, t("Accept invitations from people you know.", "Aceite convites de pessoas que você conhece."))],
    close => [
      button(t("Accept invite", "Aceitar convite"), () => {
        close();
        state.connected.push(person.slug);
        draw();
      }),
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
