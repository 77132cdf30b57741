#pragma once
#include <string>
#include <string_view>

namespace quillon::answers {

// A number as the form wants it written: "DNI (sin puntos)", "somente números". And the question without that.
std::string withSignsAsked(std::string text, std::string_view question);
std::string withoutSignsAsked(std::string_view question);
// "Área (sin 0)", "number without the leading zero", "Celular (sin 0 ni 15)"
bool asksWithout(std::string_view number, std::string_view question);

}  // namespace quillon::answers
