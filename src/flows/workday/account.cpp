// The candidate's account with one employer. The program makes it with a password of its own, which lies in the keyring
// before the first key is pressed; nobody else ever learns it.
#include "apply/page.h"
#include "base/digest.h"
#include "base/text.h"
#include "flows/scripts_internal.h"
#include "flows/workday/workday_internal.h"
#include "forms/stillness.h"
#include "i18n/i18n.h"

namespace quillon::flows::workday {

namespace {

// Gets the candidate into his Workday account with one employer, by the saved password if there is
// one, otherwise by making an account if the run may. enter() picks signIn() or create(); both
// bring up the form, type into it, press its button through send() and leave the verdict to
// answer(). send() records the page in before just ahead of the click, and answer() compares with
// it, so it has to follow a send(). create() stores the password before typing and deletes it
// after outcomes that leave no account with it.
constexpr Duration controlLimit = 5s, formLimit = 4s, answerLimit = 30s;
// Both count from the start of answer(). An error that appears after 0.4 s is not believed until a
// look later than 1 s still finds it.
constexpr Duration sure = 1s, signInNextAfter = 1500ms;  // a page shows old things while it answers

// Signals from answer(true) to create(): the first makes it go on to signIn(), the second makes it
// drop the password and word the refusal for the user.
const Error errSignInNext{"workday: sign in next"}, errSignUpRefused{"workday: sign-up refused"};

// The script's report on the page. A default one shows nothing, and look() returns just that when
// the page can't be read, so gone() is true then as well and proves no sign-in by itself.
struct AccountPage {
  bool step = false, emailChooser = false, create = false, signIn = false;
  std::string notice, error;
  static void fields(auto& self, auto&& field) {
    field("step", self.step);
    field("emailChooser", self.emailChooser);
    field("create", self.create);
    field("signIn", self.signIn);
    field("notice", self.notice);
    field("error", self.error);
  }
  bool shows(bool creating) const { return creating ? create : signIn; }
  bool gone() const { return !emailChooser && !create && !signIn && notice.empty(); }
};

std::string named(std::string_view name) { return fmt::format(R"([data-automation-id="{}"])", name); }

// An error of one of the four kinds, in words for the user.
std::unexpected<Error> stopped(const Error& kind, std::string text) { return fail(Error(std::move(text), {kind})); }

class Account {
 public:
  explicit Account(WdRun& work)
      : work(work), run(work.Run), company(work.Company), email(text::trim(run.Applicant.Profile.Basics.Email)) {}

  Result<void> enter() {
    if (email.empty())
      return i18n::Errorf("your profile has no email to sign up on Workday with",
                          "seu perfil não tem e-mail para criar a conta no Workday");
    forms::Secrets* secrets = run.Offers.Secrets.get();
    if (secrets) {
      // A failed read must not pass for "no password": create() would then write a new one under
      // the same key, in place of that of an existing account.
      const auto saved = secrets->Get(accountKey(work.Site.Tenant, email));
      if (!saved)
        return i18n::Errorf("Workday: couldn't read the saved password: {}",
                            "Workday: não foi possível ler a senha salva: {}", saved.error());
      if (*saved && !(*saved)->empty()) {
        password = **saved;
        return signIn();
      }
    }
    // This comes after the saved password, so a dry run does sign in to an account that exists.
    // Making a new one takes a run that submits or one started to set up the account.
    if (!run.Submits() && !run.AccountSetup)
      return stopped(ErrWorkdayNeedsAccount,
                     i18n::Sprintf("{} needs a Workday account (created when applying)",
                                   "{} exige uma conta no Workday (criada ao se candidatar)", company));
    if (secrets) return create(*secrets);
    return i18n::Errorf("no keychain to keep the Workday password for {}",
                        "sem chaveiro para guardar a senha do Workday da {}", company);
  }

 private:
  Result<void> signIn() {
    run.Progress("opening", i18n::Sprintf("Signing in to {}", "Entrando na {}", company));
    TRY(showForm(false));
    TRY(type("email", email));
    TRY(type("password", password));
    TRY(send("signInSubmitButton"));
    return answer(false);
  }

  Result<void> create(forms::Secrets& secrets) {
    run.Progress("opening", i18n::Sprintf("Creating your account at {}", "Criando sua conta na {}", company));
    TRY(showForm(true));
    const std::string key = accountKey(work.Site.Tenant, email);
    password = newPassword();
    if (auto kept = secrets.Set(key, password); !kept)
      return i18n::Errorf("couldn't keep the Workday password: {}", "não foi possível guardar a senha do Workday: {}",
                          kept.error());
    if (auto sent = signUp(); !sent) {
      (void)secrets.Delete(key);
      return sent;
    }
    const auto made = answer(true);
    if (made) return {};
    const Error& error = made.error();
    if (error.is(errSignInNext)) return signIn();
    // There is no account with this password. Kept, it would be tried at every later visit.
    if (error.is(ErrWorkdayAccountExists) || error.is(errSignUpRefused) || error.is(adapters::ErrCaptchaWall))
      (void)secrets.Delete(key);
    if (error.is(errSignUpRefused))
      return i18n::Errorf("Workday didn't create the account at {}: {}", "o Workday não criou a conta na {}: {}",
                          company, error);
    // What remains, such as an e-mail still to be verified or no answer at all, leaves the
    // password in place. The account may exist, and the next visit then finds the password and
    // takes signIn().
    return fail(error);
  }

  Result<void> signUp() {
    TRY(type("email", email));
    TRY(type("password", password));
    TRY(type("verifyPassword", password));
    // A form without this box is fine. One that is ticked already is left alone, since a click
    // would clear it.
    const auto terms = run.Tab.Find(run.Life, "input" + named("createAccountCheckbox"));
    if (terms && *terms && !(*terms)->Matches(run.Life, ":checked").value_or(false))
      TRY(forms::Click(run.Life, **terms));
    return send("createAccountSubmitButton");
  }

  // ---- the page ----

  AccountPage look() const {
    static const std::string script = wdScript(scripts::workdayAccount);
    return LookAt<AccountPage>(run, script, work.StepSelector(), errorSelector).value_or(AccountPage());
  }

  std::optional<browser::Element> await(const std::string& selector) const {
    std::optional<browser::Element> element;
    (void)forms::ComesTrue(run, controlLimit, [&] {
      // Each search has a limit of its own within the wait. When nothing turns up the result is
      // empty, and the caller words the error.
      if (auto found = run.Tab.Find(run.Life.withTimeout(PageLimit), selector)) element = std::move(*found);
      return element.has_value();
    });
    return element;
  }

  Result<void> showForm(bool creating) const {
    // Signing in can take two clicks, so each try looks at the page anew. If signInLink opens the
    // chooser, the form doesn't show within 4 s, and the second try sees emailChooser and presses
    // SignInWithEmailButton.
    for (int tries = 0; tries < 4; ++tries) {
      const AccountPage page = look();
      if (page.shows(creating)) return {};
      const auto link = run.Tab.Find(run.Life, named(creating            ? "createAccountLink"
                                                     : page.emailChooser ? "SignInWithEmailButton"
                                                                         : "signInLink"));
      if (link && *link) (void)forms::Click(run.Life, **link);
      if (forms::ComesTrue(run, formLimit, [&] { return look().shows(creating); })) return {};
      // A cancelled run ends with its own error here instead of the message that the form did not
      // show.
      TRY(run.Life.check());
    }
    if (creating)
      return i18n::Errorf("Workday's create account form did not show at {}",
                          "o formulário de criar conta do Workday não apareceu na {}", company);
    return i18n::Errorf("Workday's sign-in form did not show at {}",
                        "o formulário de login do Workday não apareceu na {}", company);
  }

  Result<void> type(std::string_view name, std::string_view value) {
    static const std::string idOf = browser::PageScript("function () { return idOf(this) }");
    // The wait comes before the check of the address, because the tab may move on during those 5
    // s. The check in turn comes before the missing field is reported, so a foreign page is named
    // as the reason.
    const auto field = await("input" + named(name));
    // The browser says where the tab is. Whatever page it is now, only the employer's own gets to see the candidate's
    // address and password.
    if (!isOwnPage(work.Site, TRY(run.Tab.Address(run.Life)))) return fail(adapters::ErrRecipeNotAuthorized);
    if (!field)
      return i18n::Errorf("Workday's account form has no {} field",
                          "o formulário de conta do Workday não tem o campo {}", name);
    const auto id = field->Call<std::string>(run.Life, idOf);
    if (id && work.Filler.TypeInto(*field, value, {.ID = *id, .Kind = "text"})) return {};
    TRY(run.Life.check());
    // Without the reason, which quotes what the field shows.
    return i18n::Errorf("couldn't type into Workday's {} field", "não foi possível digitar no campo {} do Workday",
                        name);
  }

  Result<void> send(std::string_view name) {
    static const std::string clickTarget = wdScript(scripts::workdayClickTarget);
    const auto button = await(named(name));
    if (!button)
      return i18n::Errorf("Workday's account form has no {} button",
                          "o formulário de conta do Workday não tem o botão {}", name);
    if (run.Guard) TRY(run.Guard->AllowForm(run.Life, *button));
    const auto target = TRY(button->CallElement(run.Life, clickTarget));
    // Taken right before the click; any later, it could already hold the answer, which answer()
    // would then pass over as old.
    before = look();
    return forms::Click(run.Life, target.value_or(*button));
  }

  // What Workday makes of a form that was sent.
  Result<void> answer(bool creating) const {
    static const Pattern verify(words::VerifyEmail), exists(words::AccountExists);
    const Time start = run.Clock->now();
    std::optional<forms::Stillness> elsewhere;
    for (;;) {
      const AccountPage page = look();
      const Duration passed = run.Clock->now() - start;
      // The look that finds the 30 s over is still judged, and takes old texts too. If a second
      // attempt brings the same error as the first, it equals the one in before, is ignored until
      // then and is reported at last.
      const bool last = passed >= answerLimit;
      // What stood there before the click is no answer to it, unless nothing else comes.
      const std::string notice = last || page.notice != before.notice ? page.notice : "";
      const std::string error = last || page.error != before.error ? text::replaceAll(page.error, password, "…") : "";
      if (page.step) return {};
      // He is in, and has come to something else than the form: the posting, or word that he applied before.
      if (!page.gone())
        elsewhere.reset();
      else if (!elsewhere)
        elsewhere.emplace(run, answerLimit, atRest);
      // A page without forms may be just a gap between two pages, so it has to come to rest first.
      // Whenever a form or notice shows again, that wait starts over.
      if (elsewhere && elsewhere->Shows(fieldsOf(run))) return {};
      if (verify.matches(notice))
        return stopped(ErrWorkdayVerifyEmail, i18n::Sprintf("verify your email for {}, then retry",
                                                            "confirme seu e-mail para a {} e tente de novo", company));
      if (creating && exists.matches(error))
        return stopped(
            ErrWorkdayAccountExists,
            i18n::Sprintf("{} already has a Workday account for {} with a password the app doesn't have: apply on the "
                          "site yourself",
                          "{} já tem uma conta no Workday para {} com uma senha que o app não tem: candidate-se você "
                          "mesmo no site",
                          company, email));
      if (!error.empty() && passed > sure) {
        if (creating) return fail(Error(error, {errSignUpRefused}));
        return stopped(
            ErrWorkdaySignInFailed,
            i18n::Sprintf(
                "couldn't sign in to {} on Workday with the saved password ({}): sign in yourself in the app's "
                "browser, then retry",
                "não foi possível entrar na {} no Workday com a senha salva ({}): entre você mesmo no "
                "navegador do app e tente de novo",
                company, error));
      }
      // Checked after the errors, so a refusal shown beside a sign-in form is reported as one and
      // does not lead to signIn().
      if (creating && page.signIn && passed > signInNextAfter) return fail(errSignInNext);
      if (last) {
        if (apply::ShowsCaptchaFrame(run)) return fail(adapters::ErrCaptchaWall);
        return i18n::Errorf("no answer from {}'s sign-in on Workday", "sem resposta do login da {} no Workday",
                            company);
      }
      TRY(run.AwaitChange());
    }
  }

  // Members are initialised in the order of declaration, and the constructor reads email through
  // run, so run has to stay above it.
  WdRun& work;
  forms::Run& run;
  const std::string company, email;
  std::string password;
  AccountPage before;  // the form was sent
};

}  // namespace

Result<void> account(WdRun& work) { return Account(work).enter(); }

std::string accountKey(std::string_view tenant, std::string_view email) {
  return fmt::format("workday:{}:{}", text::lower(tenant), text::lower(text::trim(email)));
}

std::string newPassword() {
  // Without letters and digits that look alike: somebody may have to read it from the keyring one day.
  constexpr std::string_view kinds[] = {"abcdefghijkmnopqrstuvwxyz", "ABCDEFGHJKLMNPQRSTUVWXYZ", "23456789",
                                        "!@#$%*-_"};
  // Must be at least the number of kinds, 4, as one character of each goes in first; the other 16
  // are drawn from all kinds together.
  constexpr size_t length = 20;
  const auto oneOf = [](std::string_view characters) { return characters[randomBelow(characters.size())]; };
  std::string password;
  for (const std::string_view kind : kinds) password += oneOf(kind);  // sites insist on one of each
  const std::string all = text::join(kinds, "");
  while (password.size() < length) password += oneOf(all);
  // Until here the first four places betray their kind: small letter, capital, digit, sign. Going
  // from 19 down to 1, each place swaps with one from 0 to i; i + 1 lets a character stay where it
  // is.
  for (size_t i = length - 1; i > 0; --i) std::swap(password[i], password[randomBelow(i + 1)]);
  return password;
}

}  // namespace quillon::flows::workday
