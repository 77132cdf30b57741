#pragma once
// What stands in a question and changes nothing of it: why it is asked, an example, a condition that holds anyway, what
// an office is called.
#include <string>
#include <string_view>

#include "answers/subjects_internal.h"
#include "answers/tongues_internal.h"

namespace quillon::answers {

// The question as it is read for the subject. The company is the employer's name and may be empty.
std::string withoutAdjuncts(const Subject& subject, std::string_view question, std::string_view company, Tongue tongue);

// Whether a question says in brackets that it is about the degree that the form was told: "Curso (desse grau)".
bool pointsToDegree(std::string_view question);

// "Recife, PE": the code of a state behind a place, in small letters, where it is no word.
bool isStateCode(std::string_view word);

// "Ingenieur (m/w/d)" without the mark that says so.
std::string withoutGenderMark(std::string_view title);

}  // namespace quillon::answers
