#include "apply/page.h"

#include "apply/page_internal.h"
#include "base/text.h"
#include "sites/hosts.h"

namespace quillon::apply {

const std::string_view SubmitText =
    R"(^\W*(submit|submit (my |your )?application|submit and finish|send|send (my )?application|apply|apply now|finish|)"
    R"(complete (my )?application|enviar|enviar candidatura|enviar (minha )?inscri[cç][aã]o|)"
    R"(finalizar( candidatura| inscri[cç][aã]o)?|concluir( candidatura| inscri[cç][aã]o)?|candidatar(-se)?|)"
    R"(confirmar candidatura|postular(me)?|enviar postulaci[oó]n|aplicar)\W*$)";
const std::string_view NextText =
    R"(^\W*(next|next step|next page|continue|continue to next step|save (and|&) continue|save (and|&) next|proceed|)"
    R"(pr[oó]ximo|pr[oó]xima|pr[oó]xima etapa|pr[oó]ximo passo|avan[cç]ar|continuar|seguinte|salvar e continuar|)"
    R"(salvar e avan[cç]ar|siguiente|guardar y continuar)\W*$)";
const std::string_view ReviewText =
    R"(^\W*(review|review (my |your )?application|revisar|revisar (minha )?candidatura|revis[aã]o|revisar inscri[cç][aã]o)\W*$)";
const std::string_view AvoidText =
    "linkedin|indeed|glassdoor|google|facebook|seek|xing|apple|github|sign ?in|log ?in|entrar|iniciar sess|acessar";
const std::string_view ThankYou =
    R"((?i)thank you for (applying|your application|your interest)|thanks for (applying|your application)|)"
    R"(application (has been |was )?(submitted|received|sent|complete)|we('ve| have) received your application|)"
    R"(your application (is|was|has been) (in[.!]|submitted|received|sent)|)"
    R"(obrigad[oa] (por|pela) (sua )?(candidatura|inscri[cç][aã]o|interesse)|)"
    R"(candidatura (enviada|recebida|realizada|conclu[ií]da|registrada|efetuada)|)"
    R"(inscri[cç][aã]o (enviada|realizada|conclu[ií]da|recebida|efetuada)|recebemos (a )?sua (candidatura|inscri[cç][aã]o)|)"
    R"(gracias por (postularte|tu postulaci[oó]n|aplicar)|postulaci[oó]n (enviada|recibida))";

std::string AnyOf(const std::vector<std::string_view>& patterns) {
  std::vector<std::string> alternatives;
  for (const std::string_view pattern : patterns)
    if (!pattern.empty()) alternatives.push_back(fmt::format("(?:{})", pattern));
  return text::join(alternatives, "|");
}

std::optional<browser::Element> ElementOf(const forms::Run& run, std::string_view id) {
  static const std::string script = browser::PageScript("id => byId(id)");
  if (auto found = run.Tab.CallElement(run.Life.withTimeout(PageLimit), script, id)) return std::move(*found);
  return std::nullopt;
}

bool VisibleText(const forms::Run& run, std::string_view selector, bool any) {
  static const std::string script = browser::PageScript(scripts::visibleText);
  return LookAt<bool>(run, script, selector, any).value_or(false);
}

bool WaitVisible(const forms::Run& run, std::string_view selector, Duration limit) {
  const Time until = run.Clock->now() + limit;
  while (!VisibleText(run, selector, true))
    if (run.Clock->now() >= until || !run.Sleep(150ms)) return false;
  return true;
}

void WaitLoad(const forms::Run& run, Duration limit) {
  const Time until = run.Clock->now() + limit;
  while (!LookAt<bool>(run, "() => document.readyState === 'complete'").value_or(false))
    if (run.Clock->now() >= until || !run.Sleep(100ms)) return;
}

namespace {

// Many pages carry a captcha that watches silently and asks nobody for anything.
constexpr std::string_view asksSomebody = R"(:not([src*="size=invisible"]):not([src*="checkbox-invisible"]))";

std::string captchaFrames() {
  std::vector<std::string> selectors;
  for (const std::string_view frame :
       {R"(iframe[src*="hcaptcha"])", R"(iframe[src*="recaptcha"])", R"(iframe[title*="captcha" i])",
        R"(iframe[src*="captcha-delivery.com"])", R"(iframe[src*="challenges.cloudflare.com"])"})
    selectors.push_back(fmt::format("{}{}", frame, asksSomebody));
  return text::join(selectors, ", ");
}

}  // namespace

bool ShowsCaptchaFrame(const forms::Run& run) {
  static const std::string selector = captchaFrames();
  return VisibleText(run, selector, true);
}
bool ShowsCaptchaChallenge(const forms::Run& run) {
  return VisibleText(run,
                     R"(iframe[src*="recaptcha"][src*="/anchor"]:not([src*="size=invisible"]), )"
                     R"(iframe[src*="hcaptcha"][src*="frame=checkbox"]:not([src*="checkbox-invisible"]))",
                     true);
}

Error WallOf(const forms::Run& run) {
  if (VisibleText(run, "input[type=password]", true)) return adapters::ErrLoginWall;
  if (ShowsCaptchaFrame(run)) return adapters::ErrCaptchaWall;
  return adapters::ErrFormNotFound;
}

bool ClosedPosting(const forms::Run& run) {
  static const Pattern closed(
      R"((?i)no longer (available|accepting|open|active)|might have closed|(has|have) been removed|)"
      R"(couldn.t find anything here|(position|job|role) (has been |is )?(filled|closed|expired)|)"
      R"(job (is )?(closed|expired|not found)|page not found|\b404\b|)"
      R"(vaga (encerrada|fechada|expirada|indispon[ií]vel|n[aã]o est[aá] mais dispon[ií]vel)|)"
      R"(processo seletivo (encerrado|finalizado)|inscri[cç][oõ]es encerradas|oferta (cerrada|no disponible))");
  static const std::string script = browser::PageScript(scripts::pageText);
  const auto text = LookAt<std::string>(run, script, 20000);
  return text && closed.matches(*text);
}

Result<void> OffLimitsHost(std::string_view host) {
  using namespace sites;
  if (IsIndeedHost(host)) return fail(adapters::ErrIndeed);
  if (IsAggregatorHost(host)) return fail(adapters::ErrJobBoard);
  if (IsSolidesHost(host) || IsSolidesPortal(host) || IsRHGestorHost(host)) return fail(adapters::ErrSolidesElsewhere);
  if (IsRecruteiHost(host)) return fail(adapters::ErrRecrutei);
  return {};
}
Result<void> OffLimits(const forms::Run& run) { return OffLimitsHost(forms::PageHost(run)); }

void PassBanners(const forms::Run& run, std::string_view form, bool on) {
  static const std::string script = browser::PageScript(scripts::passBanners);
  (void)run.Tab.Call(run.Life.withTimeout(PageLimit), script, form, on);
}

void DisableSending(const forms::Run& run, const std::vector<std::string>& selectors, std::string_view pattern) {
  static const std::string script = browser::PageScript(scripts::disableSending);
  (void)LookAt<int>(run, script, selectors, pattern,
                    "Disabled by Quillon: this tab is a dry run and can't send anything. Use Submit in the app.");
}

}  // namespace quillon::apply
