// What a signed-in device asks about its account and its profile copy.
#include "api/account.h"
#include "base/digest.h"
#include "base/text.h"
#include "service/accounts.h"
#include "service/speech.h"
#include "tasks/profile_copy.h"

namespace quillon::standins {

using Texts = std::map<std::string, std::string>;

Reply Accounts::account(const Request& request, Bearer bearer, const std::string& address) {
  Person& person = *bearer.Person;
  const Speech say = Speech::of(request);
  const Texts body = TextsOf(request);
  const auto value = [&](const char* key) {
    const auto found = body.find(key);
    return found == body.end() ? std::string() : found->second;
  };
  const auto isPassword = [&](const std::string& password) {
    return person.PasswordDigest.empty() || constantTimeEqual(person.PasswordDigest, sha256Hex(person.Salt + password));
  };
  const Reply wrongPassword = refusal(400, say("wrong password", "senha incorreta"));
  const std::string call = request.Method + " " + request.Path;

  if (call == "GET /v1/me") {
    api::MeUser user{.ID = person.ID,
                     .Email = person.Email,
                     .Name = person.Name,
                     .Status = person.Status,
                     .CreatedAt = person.CreatedAt,
                     .LastSeenAt = Time::now().utc(),
                     .EmailVerified = person.Verified,
                     .AuthMethods = {"password", "google"}};
    if (!bearer.Device) user.KeyPrefix = ready_.Key.substr(0, 12);
    return Reply::json(json::write(api::Me{user}));
  }
  if (call == "GET /v1/account" || call == "PATCH /v1/account") {
    if (request.Method == "PATCH") {
      if (text::isBlank(value("name"))) return refusal(400, say("the name is empty", "o nome está vazio"));
      person.Name = text::trim(value("name"));
      save();
    }
    api::AccountDetails details{.User = {person.ID, person.Email, person.Name, person.Verified, false},
                                .HasPassword = !person.PasswordDigest.empty(),
                                .Methods = {"password", "google"},
                                .RecentSignIn = bearer.Device && Time::now() - bearer.Device->CreatedAt < 10min};
    return Reply::json(json::write(details));
  }
  if (call == "POST /v1/account/password") {
    if (!isPassword(value("currentPassword"))) return wrongPassword;
    if (text::characters(value("newPassword")) < 10)
      return refusal(400,
                     say("the password needs at least 10 characters", "a senha precisa de pelo menos 10 caracteres"));
    person.PasswordDigest = sha256Hex(person.Salt + value("newPassword"));
    signOutOthers(person, bearer.Device);
    save();
    return {.Status = 204};
  }
  if (call == "POST /v1/account/email") {
    if (!isPassword(value("password"))) return wrongPassword;
    if (!text::contains(value("email"), "@") || find(value("email")))
      return refusal(400, say("this address can't be used", "este endereço não pode ser usado"));
    const std::string token = randomHex(16);
    moves_[token] = {person.ID, value("email")};
    return Reply::json(json::write(Texts{{"devLink", address + "/auth/confirm?token=" + token}}));
  }
  if (call == "GET /v1/account/sessions") {
    std::vector<api::AccountSession> items;
    for (const Device& device : person.Devices)
      items.push_back(
          {device.ID, device.Kind, device.Name, device.CreatedAt, device.LastUsedAt, &device == bearer.Device});
    return Reply::json(R"({"items":)" + json::write(items) + "}");
  }
  if (call == "POST /v1/account/sessions/revoke-others") {
    const size_t before = person.Devices.size();
    signOutOthers(person, bearer.Device);
    save();
    return Reply::json(fmt::format(R"({{"revoked":{}}})", before - person.Devices.size()));
  }
  if (request.Method == "DELETE" && request.Path.starts_with("/v1/account/sessions/")) {
    const std::string_view id = std::string_view(request.Path).substr(21);
    if (std::erase_if(person.Devices, [&](const Device& device) { return device.ID == id; }) == 0)
      return refusal(404, say("unknown session", "sessão desconhecida"));
    save();
    return {.Status = 204};
  }
  if (call == "POST /v1/account/delete") {
    if (!isPassword(value("password"))) return wrongPassword;
    const std::string id = person.ID;
    std::erase_if(people_, [&](const Person& entry) { return entry.ID == id; });
    if (!find(ready_.Email))
      add(std::string(ready_.Email), std::string(ready_.Name),
          ready_.Password);  // there is always one to sign in with
    save();
    return {.Status = 204};
  }
  return refusal(404, say("not found", "não encontrado"));
}

// ---- the profile copy ---------------------------------------------------------------------------------------------

namespace {

// The members of the change in the place of those of the target; null removes one.
void layOver(json::Writer& out, const json::Value& target, const json::Value& change) {
  if (change.kind() != json::Kind::object) return out.write(change);
  out.open('{');
  const auto member = [&](const std::string& key) {
    if (change[key].isNull()) return;
    out.key(key);
    layOver(out, target[key], change[key]);
  };
  for (const std::string& key : target.keys()) {
    if (std::ranges::find(change.keys(), key) == change.keys().end())
      out.member(key, target[key]);
    else
      member(key);
  }
  for (const std::string& key : change.keys())
    if (std::ranges::find(target.keys(), key) == target.keys().end()) member(key);
  out.close('}');
}

}  // namespace

std::optional<ProfileCopy> Accounts::copyOf(std::string_view email) {
  std::lock_guard lock(mutex_);
  const Person* person = find(email);
  return person ? std::optional(person->Copy) : std::nullopt;
}

std::optional<ProfileCopy> Accounts::changeCopy(std::string_view email, std::string device, const json::Value& change) {
  const auto now = copyOf(email);
  if (!now) return std::nullopt;
  json::Writer whole;
  const std::string before = now->Snapshot.empty() ? R"({"format":1,"sources":{},"state":{}})" : now->Snapshot.text;
  layOver(whole, json::read<json::Value>(before).value_or(json::Value()), change);
  return replaceCopy(email, std::move(device), {std::move(whole.out)});
}

std::optional<ProfileCopy> Accounts::replaceCopy(std::string_view email, std::string device, json::Raw snapshot) {
  std::lock_guard lock(mutex_);
  Person* person = find(email);
  if (!person) return std::nullopt;
  ProfileCopy& copy = person->Copy;
  copy = {.Version = copy.Version + 1,
          .Deleted = false,
          .UpdatedAt = Time::now().utc(),
          .DeviceName = std::move(device),
          .Snapshot = std::move(snapshot)};
  save();
  return copy;
}

Reply Accounts::profile(const Request& request, Bearer bearer) {
  ProfileCopy& copy = bearer.Person->Copy;
  const Speech say = Speech::of(request);
  const auto shown = [&](bool whole) {
    tasks::ProfileSnapshot snapshot{.Version = copy.Version,
                                    .UpdatedAt = copy.UpdatedAt,
                                    .DeviceName = copy.DeviceName,
                                    .Size = int64_t(copy.Snapshot.text.size())};
    if (whole) snapshot.Snapshot = copy.Snapshot;
    return snapshot;
  };
  const auto conflict = [&](int status, std::string message, std::string code, bool whole) {
    return Reply::json(json::write(tasks::ProfileConflict{std::move(message), std::move(code), shown(whole)}), status);
  };
  const auto deleted = [&] {
    return conflict(410, say("the profile copy was deleted", "a cópia do perfil foi apagada"), "profile_deleted",
                    false);
  };

  if (request.Method == "GET") {
    if (copy.Deleted) return deleted();
    if (copy.Version == 0)
      return refusal(404, say("no profile copy yet", "ainda não há cópia do perfil"), "no_profile");
    return Reply::json(json::write(shown(true)));
  }
  if (request.Method == "DELETE") {
    if (copy.Version == 0) return {.Status = 204};
    copy = {.Version = copy.Version + 1,
            .Deleted = true,
            .UpdatedAt = Time::now().utc(),
            .DeviceName = TextsOf(request)["deviceName"],
            .Snapshot = {}};
    save();
    return {.Status = 204};
  }
  if (request.Method != "PUT") return refusal(405, say("not allowed", "não permitido"));
  const auto based = text::integer(text::trimOf(request.header("If-Match"), "\""));
  const auto upload = json::read<tasks::PutProfileRequest>(request.Body);
  if (!based || !upload || upload->Snapshot.empty())
    return refusal(400, say("an upload needs a version and a snapshot", "um envio precisa de versão e conteúdo"));
  if (*based != copy.Version)
    return copy.Deleted ? deleted()
                        : conflict(409, say("the copy changed on another device", "a cópia mudou em outro dispositivo"),
                                   "version_conflict", true);
  copy = {.Version = copy.Version + 1,
          .Deleted = false,
          .UpdatedAt = Time::now().utc(),
          .DeviceName = upload->DeviceName,
          .Snapshot = upload->Snapshot};
  save();
  return Reply::json(json::write(shown(true)));
}

}  // namespace quillon::standins
