#pragma once
// What Workday's pages say, in English and in Portuguese: the one place to look when a site in one of the two languages
// isn't understood. Patterns; those of buttons, fields and headings are read by the page too. The Portuguese texts are
// remembered, not documented.
#include <string_view>

namespace quillon::flows::workday::words {

using Text = std::string_view;

// ---- buttons, whole ----
inline constexpr Text ApplyManually = R"(^\s*(Apply Manually|Candidatar-se manualmente)\s*$)";
inline constexpr Text Submit = R"(^\s*(Submit|Enviar)\s*$)";  // at the end; what leads from step to step says otherwise
inline constexpr Text Delete = "delete|remove|excluir|remover|eliminar";

// ---- after sending ----
inline constexpr Text Received =
    "(?i)your application has (successfully )?been submitted|application (was |has been )?(successfully )?submitted|"
    "thank you for applying|congratulations|"
    "candidatura (foi )?(enviada|recebida)|obrigad[oa] (por se candidatar|pela (sua )?candidatura)|parab[eé]ns";

// ---- accounts ----
// "Verifique" also stands in "check your password": in Portuguese it must be the account or the address.
inline constexpr Text VerifyEmail =
    "(?i)verif(y|ied|ying|ication)|activat|confirm (your )?e-?mail|check your (e-?mail|inbox)|"
    "(verifique|verificar|confirme|confirmar|ative|ativar) (a |o )?(sua |seu )?(conta|endere[cç]o de e-?mail|e-?mail)|"
    "(verifica|confirma|ativa)[cç][aã]o (da |de |do )?(sua |seu )?(conta|e-?mail)|e-?mail de (verifica|confirma|ativa)";
inline constexpr Text AccountExists =
    "(?i)already (exists|registered|in use|has an account)|account (with this|for this) e-?mail|"
    "j[aá] (existe|possui|tem) uma conta|j[aá] (est[aá] )?(cadastrad|registrad|em uso)|conta com (este|esse) e-?mail";

// ---- fields ----
inline constexpr Text MobilePhone[] = {"Mobile", "Celular"};  // the kind of a phone number
inline constexpr Text Unchosen = R"(^\s*(select one|selecione|seleccione))";
inline constexpr Text ResumeBox = "resume|cv|curr[ií]culo";

// ---- the headings of repeated parts ----
inline constexpr Text Experience = R"(^\s*(work experience|experi[eê]ncia profissional|experiencia laboral)\s*$)";
inline constexpr Text Education = R"(^\s*(education|forma[cç][aã]o( acad[eê]mica)?|educa[cç][aã]o|educaci[oó]n)\s*$)";
inline constexpr Text Websites = R"(^\s*(websites?|sites?|social network urls?)\s*$)";

}  // namespace quillon::flows::workday::words
