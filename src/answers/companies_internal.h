#pragma once
// Companies by their names, as people shorten them.
#include <string>
#include <string_view>

#include "jobs/companies.h"
#include "profile/profile.h"

namespace quillon::answers {

std::string companyCore(std::string_view name);  // normalised, without legal forms
// By which of its names a text calls a company, normalised: all of it or the first word of "Acme Health". Or empty.
std::string companyIn(std::string_view text, std::string_view company);
// The company that a question names when it isn't the employer: "Have you ever worked for Globex?" Or empty.
std::string companyNamed(std::string_view question, std::string_view employer);
// "our company s website" for "Our university's website": normalised, and without what the company is.
std::string kindsAsCompany(std::string_view text);
// "ufabc" for "Universidade Federal do ABC"
std::string initialsOf(std::string_view name);
// "unicamp" may be short for "Universidade Estadual de Campinas": all its letters stand there in this order.
bool mayShorten(std::string_view name, std::string_view school);
// Whether a question speaks of the employer as a school: "a degree from this university".
bool asksOfThisSchool(std::string_view question, std::string_view employer);
// Schools share their words and are told apart by the order: "New York University" is another one than "Columbia
// University in the City of New York".
bool areDifferentSchools(std::string_view one, std::string_view other);
// Whether a text holds a telling word of a company's name: "Rede Santa Clara" of "Hospital Santa Clara".
bool sharesName(std::string_view company, std::string_view text);
// Whether two names may be those of one company or its group: one has every telling word of the other.
bool mayBeOne(std::string_view one, std::string_view other);
// Whether a text of the candidate names a company where he would like to work, and another than this one.
bool isForAnother(std::string_view text, std::string_view employer, const profile::Profile& profile);
// Whether a question speaks of the employer. With `staff`, words such as "employee" tell it too.
bool aboutCompany(std::string_view label, std::string_view company, bool staff);

}  // namespace quillon::answers
