#include <algorithm>

#include "base/url.h"
#include "sync/ledger_internal.h"

namespace quillon::sync {
namespace {

constexpr size_t mostRemembered = 4;  // uploads without an answer: the copy is looked at before a further one

struct Owner {
  std::string Base, UserID;
  static void fields(auto& self, auto&& field) {
    field("base", self.Base);
    field("userId", self.UserID);
  }
  bool operator==(const Owner& other) const { return sameService(Base, other.Base) && UserID == other.UserID; }
};

bool isHere(std::string_view service) {
  const auto address = Url::parse(service);
  return address && isLocalhost(address->hostName());
}

}  // namespace

bool sameService(std::string_view a, std::string_view b) { return a == b || (isHere(a) && isHere(b)); }

LastSync Ledger::Last() const {
  LastSync last;
  (void)store_.GetJSON(lastKey, last);
  return last;
}

bool Ledger::IsAnothers(const Identity& who) const {
  Owner owner;
  (void)store_.GetJSON(ownerKey, owner);
  return !owner.UserID.empty() && owner != Owner{who.Base, who.UserID};
}

Result<void> Ledger::Claim(const Identity& who) {
  const Owner me{who.Base, who.UserID};
  Owner owner;
  TRY(store_.GetJSON(ownerKey, owner));
  if (owner == me) return {};
  if (!owner.UserID.empty() && !TRY(store_.SyncData({})).Empty()) return {};
  return store_.SaveLayers({}, {{std::string(ownerKey), json::write(me)}, {std::string(commonKey), ""}});
}

std::optional<Snapshot> Ledger::Common() const {
  const auto text = store_.Get(commonKey);
  if (!text || text->empty()) return std::nullopt;
  auto snapshot = ParseSnapshot(*text);
  return snapshot ? std::optional(std::move(*snapshot)) : std::nullopt;
}

std::vector<Snapshot> Ledger::unanswered() const {
  std::vector<Snapshot> sent;
  (void)store_.GetJSON(unansweredKey, sent);
  return sent;
}

Result<void> Ledger::BeginUpload(const Snapshot& snapshot) {
  auto sent = unanswered();
  sent.push_back(snapshot);
  sent.back().Merged = {};
  if (sent.size() > mostRemembered) sent.erase(sent.begin());
  return store_.SetJSON(unansweredKey, sent);
}

std::optional<Snapshot> Ledger::Ancestor(const Snapshot& account) const {
  auto common = Common();
  auto sent = unanswered();
  for (auto upload = sent.rbegin(); upload != sent.rend(); ++upload) {
    const auto in = [&](const Snapshot& snapshot) {
      return std::ranges::find(snapshot.Uploads, upload->Uploads.back()) != snapshot.Uploads.end();
    };
    if (in(account) && !(common && in(*common))) return std::move(*upload);
  }
  return common;
}

std::map<std::string, std::string> Ledger::Entry(const Identity& who, int64_t version, const Snapshot& both) {
  Snapshot common = both;
  common.Merged = {};
  const LastSync last{
      .Base = who.Base, .UserID = who.UserID, .Version = version, .Hash = both.Hash(), .At = Time::now().utc()};
  return {{std::string(lastKey), json::write(last)},
          {std::string(ownerKey), json::write(Owner{who.Base, who.UserID})},
          {std::string(commonKey), json::write(common)},
          {std::string(unansweredKey), ""}};
}

Result<void> Ledger::Agreed(const Identity& who, int64_t version, const Snapshot& both) {
  return store_.SaveLayers({}, Entry(who, version, both));
}

std::map<std::string, std::string> Ledger::Beginning(const Identity& who) {
  return {{std::string(lastKey), json::write(LastSync{.Base = who.Base, .UserID = who.UserID})},
          {std::string(ownerKey), json::write(Owner{who.Base, who.UserID})},
          {std::string(commonKey), ""},
          {std::string(unansweredKey), ""}};
}

Result<void> Ledger::Begin(const Identity& who) { return store_.SaveLayers({}, Beginning(who)); }

}  // namespace quillon::sync
