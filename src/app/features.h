/*
 * Builds the features as one aggregate around a Core that it refers to but doesn't own. The
 * default initializers hand Core and earlier members to the constructors of later ones, so
 * features work on shared objects, such as the one Profiles behind both the page and the form
 * questions.
 */
#pragma once
// All features behind the page's methods, each after those that it uses. bindings.cpp lists their methods.
#include "app/auto_mode.h"
#include "app/catch_up.h"
#include "app/documents.h"
#include "app/experience_bank.h"
#include "app/experience_interview.h"
#include "app/feedback.h"
#include "app/form_questions.h"
#include "app/interviews.h"
#include "app/language.h"
#include "app/onboarding.h"
#include "app/postings.h"
#include "app/profile_advice.h"
#include "app/profile_imports.h"
#include "app/profile_page.h"
#include "app/profiles.h"
#include "app/sandbox.h"
#include "app/service_hooks.h"
#include "app/updates.h"

namespace quillon::app {

// Members are initialized in the order of their declaration, so a new feature belongs below those
// it takes. Feedback keeps a reference to Service, for example, and a copied Feedback would still
// refer to the original's.
struct Features {
  app::Core& Core;
  // Gets the preferences alone, as its methods don't enter Core.
  app::Language Language{Core.Preferences};
  app::Profiles Profiles{Core};
  app::ServiceHooks Service{Core};
  app::AutoMode AutoMode{Core};
  app::Documents Documents{Core};
  app::Postings Postings{Core};
  app::CatchUpOffer CatchUp{Core};
  app::Feedback Feedback{Core, Service};
  app::Onboarding Onboarding{Core, Service};
  app::ProfilePage ProfilePage{Core, Profiles, Onboarding, CatchUp};
  app::ProfileImports ProfileImports{Core, Profiles, Service, ProfilePage};
  app::ProfileAdvice ProfileAdvice{Core, Profiles, Service};
  app::FormQuestions FormQuestions{Core, Profiles, ProfilePage};
  app::ExperienceBank ExperienceBank{Core};
  app::ExperienceInterview ExperienceInterview{Core, Profiles, Service};
  app::Interviews Interviews{Core};
  app::Sandbox Sandbox{};
  app::Updates Updates{Core};
};

}  // namespace quillon::app
