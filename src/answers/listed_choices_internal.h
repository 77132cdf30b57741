#pragma once
// Which of a question's choices the profile lists: tools, fields of work, languages.
#include <functional>
#include <string>
#include <string_view>

#include "answers/known_internal.h"

namespace quillon::answers {

// Who makes a tool stands before its name, or doesn't: "Apache Airflow", "MS Excel".
inline constexpr std::string_view toolMakers[]{"apache", "microsoft", "ms",     "google",
                                               "adobe",  "atlassian", "amazon", "oracle"};
// Whether a skill is the tool that is asked for, of normalised names: "Apache Airflow" is Airflow, who knows SAP EWM
// knows SAP, and who knows Sage 50 knows Sage. "Google Analytics" isn't "Adobe Analytics".
bool sameTool(std::string_view skill, std::string_view asked);

// Whether a choice is a skill, a tool or a certificate of his, by whatever name.
bool isHis(const Candidate& candidate, const std::string& label);
// The choices that he lists; the only one where no more than one may be chosen.
std::string listedAmong(const Asked& asked);

// Whether one of his skills or certificates is nearly what a choice says that he hasn't got, and none that he has: "Gas
// furnaces" of somebody who lists "Furnace repair". A list is ticked completely, or he is asked.
bool leavesOutSome(const Asked& asked, const std::function<bool(const std::string&)>& has);

// "Which ticketing systems do you know?": what the choices are tells what is asked, whatever the question calls it, as
// long as it asks for what he has.
std::string toldByChoices(const Asked& asked);

// "Which ticketing tool have you used most?": the only one of the choices that he lists.
std::string theListedOne(const Asked& asked);

}  // namespace quillon::answers
