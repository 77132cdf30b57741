// The pages that the user's browser sees.
#include "base/digest.h"
#include "base/text.h"
#include "net/listener.h"
#include "net/neighbours.h"
#include "service/accounts.h"
#include "service/speech.h"

namespace quillon::standins {
namespace {

// The heading is escaped here but content goes in as it is, so callers must escape whatever they
// put into it.
Reply html(int status, const Speech& say, const std::string& heading, const std::string& content) {
  Reply reply = Reply::html(fmt::format(
      R"(<!doctype html><html lang="{}"><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>{}</title>
<style>body{{font:16px/1.5 system-ui,sans-serif;max-width:34rem;margin:12vh auto 0;padding:0 16px}}.note{{color:#666}}
button{{display:inline-block;padding:.5rem 1rem;border:0;border-radius:.4rem;background:#2456d6;color:#fff;font:inherit}}
input{{font:inherit;display:block;margin:.2rem 0 1rem;padding:.4rem;width:20rem;max-width:100%}}
@media (prefers-color-scheme:dark){{body{{background:#111317;color:#e8eaee}}.note{{color:#aaa}}}}</style>
<h1>{}</h1>{}<p class="note">{}</p></html>)",
      say("en", "pt-BR"), net::htmlEscaped(heading), net::htmlEscaped(heading), content,
      say("This page comes from a local stand-in for the Quillon service. It runs on your computer, and nothing you do "
          "here reaches "
          "the internet.",
          "Esta página vem de um substituto local do serviço Quillon. Ele roda no seu computador, e nada do que você "
          "faz aqui chega "
          "à internet.")));
  reply.Status = status;
  // The sign-in form holds pageKey_ and the reset address holds a token: the page is not to be
  // cached, nor its address passed on as a referrer.
  reply.Headers.push_back({"Cache-Control", "no-store"});
  reply.Headers.push_back({"Referrer-Policy", "no-referrer"});
  reply.Headers.push_back({"Content-Security-Policy", "frame-ancestors 'none'"});  // a click is meant for this page
  return reply;
}

// The host is compared as text, so "localhost" is refused. The port must also be answered by what
// WhoAnswers reports as own; one that can't be read is asked about as 0.
bool leadsToOwnProgram(std::string_view address) {
  const auto url = Url::parse(address);
  return url && url->Scheme == "http" && url->hostName() == "127.0.0.1" && !url->HasUser &&
         net::WhoAnswers("127.0.0.1", int(text::integer(url->port()).value_or(0))) == net::Answering::own;
}

}  // namespace

// Paths must match exactly. The method is not looked at here: resetPassword and browserSignIn tell
// a visit from a pressed button themselves.
Reply Accounts::page(const Request& request) {
  const Speech say = Speech::of(request);
  if (request.Path == "/auth/confirm") return confirm(request.Query.get("token"), say);
  if (request.Path == "/auth/reset") return resetPassword(request, say);
  if (request.Path == "/auth/desktop") return browserSignIn(request, say);
  return html(404, say, say("There is no such page", "Esta página não existe"), "");
}

Reply Accounts::confirm(std::string_view token, const Speech& say) {
  // The signups are keyed by something other than the link's token, so each one is compared.
  for (auto& [key, signup] : signups_)
    if (signup.Link == token) signup.Confirmed = true;
  // Taking the entry out makes the link of an address change work once, and uses it up even if the
  // person is gone. The entry holds the person's ID and the new address.
  if (const auto move = moves_.extract(std::string(token)))
    if (Person* person = byID(move.mapped().first)) {
      person->Email = move.mapped().second;
      save();
    }
  return html(200, say, say("Your email is confirmed", "Seu e-mail está confirmado"),
              "<p>" + say("Go back to Quillon.", "Volte ao Quillon.") + "</p>");
}

// Serves both steps under one address: the token stays in the query, and the form posts the
// password in the body.
Reply Accounts::resetPassword(const Request& request, const Speech& say) {
  const std::string token(request.Query.get("token"));
  const auto reset = resets_.find(token);
  if (reset == resets_.end())
    return html(400, say, say("This link is out of date", "Este link está desatualizado"), "");
  const std::string password(Query::parse(request.Body).get("password"));
  // The browser's minlength is only a help, so the length is counted again here. Nine characters
  // bring the form back and leave the token usable; ten go through.
  if (request.Method != "POST" || text::characters(password) < 10)
    return html(
        200, say, say("Choose a new password", "Escolha uma nova senha"),
        fmt::format(
            R"(<form method="post" action="/auth/reset?token={}"><label>{}<input type="password" name="password" minlength="10" required></label><button>{}</button></form>)",
            net::htmlEscaped(token), say("At least 10 characters", "Pelo menos 10 caracteres"), say("Save", "Salvar")));
  if (Person* person = byID(reset->second)) {
    person->setPassword(password);
    signOutOthers(*person, nullptr);
    // Saved last, so that the new password and the ended sessions are both covered.
    save();
  }
  // Erased only once the form has gone through, so opening the link does not use it up.
  resets_.erase(reset);
  return html(200, say, say("The password is changed", "A senha foi alterada"),
              "<p>" + say("Go back to Quillon and sign in.", "Volte ao Quillon e entre.") + "</p>");
}

Reply Accounts::browserSignIn(const Request& request, const Speech& say) {
  // Only the page's own buttons sign in: a link alone, from wherever it comes, gives nobody a code.
  const bool pressed = request.Method == "POST";
  // A visit brings the wish in the address, a pressed button in the body. signInForm repeats it in
  // hidden fields, so both pass the same checks below.
  const Query wish = pressed ? Query::parse(request.Body) : request.Query;
  const std::string redirect(wish.get("redirect_uri"));
  // An S256 challenge is a SHA-256 digest in base64url without padding: 32 bytes make 43
  // characters. The page key is asked for only on a press. A failure is shown here and not sent to
  // redirect, which may be the very part that is wrong.
  if (!leadsToOwnProgram(redirect) || wish.get("state").empty() || wish.get("code_challenge_method") != "S256" ||
      wish.get("response_type") != "code" || wish.get("code_challenge").size() != 43 ||
      (pressed && !constantTimeEqual(wish.get("page"), pageKey_)))
    return html(400, say, say("This sign-in link is not valid", "Este link de login não é válido"), "");
  // Hands state back unchanged, so the waiting program can match the answer to its request. The
  // "?" is simply appended, so redirect is expected to have no query of its own.
  const auto back = [&](std::string_view key, std::string_view value) {
    Query answer;
    answer.set("state", wish.get("state"));
    answer.set(key, value);
    return redirect + "?" + answer.text();
  };
  const bool creates = wish.get("mode") == "signup";
  if (!pressed)
    return html(200, say,
                creates ? say("Create an account", "Criar uma conta") : say("Sign in to Quillon", "Entrar no Quillon"),
                signInForm(wish, creates, back("error", "access_denied"), say));
  const std::string_view email = wish.get("as");
  // Looked up before anything is added: an address that already has an account gets that account
  // even in signup mode, and no duplicate.
  Person* person = find(email);
  if (!person && creates && text::contains(email, "@"))
    person = &add(std::string(email), std::string(wish.get("name")), "");
  if (!person) return html(400, say, say("There is no such account", "Esta conta não existe"), "");
  const std::string code = randomHex(16);
  // The code itself tells nothing; account, challenge, redirect address and device are filed under
  // it.
  codes_[code] = {person->ID, std::string(wish.get("code_challenge")), redirect, std::string(wish.get("device_name"))};
  // 303 makes the browser fetch the address with GET instead of repeating the POST.
  return Reply::redirect(back("code", code), 303);
}

// Expects a wish that browserSignIn has checked. What comes from the request or an account is
// escaped before it enters the form.
std::string Accounts::signInForm(const Query& wish, bool creates, const std::string& cancel, const Speech& say) const {
  std::string form = fmt::format(
      R"(<p>{}</p><form method="post" action="/auth/desktop">)",
      net::htmlEscaped(say("Quillon on this device wants to sign in: ", "O Quillon neste dispositivo quer entrar: ") +
                       std::string(wish.get("device_name"))));
  const auto hide = [&](std::string_view name, std::string_view value) {
    form +=
        fmt::format(R"(<input type="hidden" name="{}" value="{}">)", net::htmlEscaped(name), net::htmlEscaped(value));
  };
  // "as" and "name" come from the visible controls, and a second field of the same name would
  // compete with them. "page" is left out so that only the key set below is sent.
  for (const auto& [key, value] : wish.items())
    if (key != "as" && key != "name" && key != "page") hide(key, value);
  hide("page", pageKey_);
  if (creates) {
    form += fmt::format(
        R"(<label>{}<input name="name" required></label><label>{}<input name="as" type="email" required></label><button id="continue">{}</button>)",
        say("Name", "Nome"), say("Email", "E-mail"), say("Create the account", "Criar a conta"));
  } else {
    // A browser sends only the pressed button's value, so that button alone decides "as". The loop
    // must go by reference, because the first account is told by its address in memory and an id
    // may stand only once.
    for (const Person& person : people_)
      form += fmt::format(
          R"(<p><button name="as" value="{}"{}>{}</button></p>)", net::htmlEscaped(person.Email),
          &person == &people_.front() ? R"( id="continue")" : "",
          net::htmlEscaped(fmt::format("{} {} ({})", say("Continue as", "Continuar como"), person.Name, person.Email)));
  }
  // Cancel is a plain link outside the form: it posts nothing and takes the error straight back to
  // the program.
  return form + fmt::format(R"(</form><p><a id="cancel" href="{}">{}</a></p>)", net::htmlEscaped(cancel),
                            say("Cancel", "Cancelar"));
}

}  // namespace quillon::standins
