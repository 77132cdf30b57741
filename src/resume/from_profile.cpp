#include "resume/from_profile.h"

namespace quillon::resume {

Resume FromProfile(const profile::Profile& profile) {
  Resume resume;
  const profile::Basics& basics = profile.Basics;
  resume.Name = basics.Name;
  resume.Headline = basics.Headline;
  resume.Contact = {.Email = basics.Email, .Phone = basics.Phone, .Location = basics.Location, .Links = basics.Links};
  resume.Summary = basics.Summary;
  if (profile.Experience.present()) resume.Experience.makePresent();
  for (const profile::Experience& role : profile.Experience)
    resume.Experience.push_back({.Company = role.Company,
                                 .Title = role.Title,
                                 .Location = role.Location,
                                 .Start = role.Start,
                                 .End = role.End,
                                 .Current = role.Current,
                                 .Bullets = role.Highlights});
  resume.Education = profile.Education;
  resume.Skills = profile.Skills;
  resume.Languages = profile.Languages;
  resume.Certs = profile.Certs;
  return resume;
}

}  // namespace quillon::resume
