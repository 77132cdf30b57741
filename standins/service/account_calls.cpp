// What a signed-in device asks about its account and its profile copy.
#include "api/account.h"
#include "base/digest.h"
#include "base/text.h"
#include "service/accounts.h"
#include "service/speech.h"
#include "tasks/profile_copy.h"

namespace quillon::standins {

namespace {

// Who has no password needs none.
bool mayChange(const Person& person, std::string_view password) {
  // isPassword() is false for an account without a digest, so without the first half such a person
  // could change nothing.
  return !person.hasPassword() || person.isPassword(password);
}
// 400 and not 401, since answer() gives 401 when the bearer is not good and the device has to sign
// in again.
Reply wrongPassword(const Speech& say) { return refusal(400, say("wrong password", "senha incorreta")); }

}  // namespace

Reply Accounts::account(const Request& request, Bearer bearer, const std::string& address) {
  const Speech say = Speech::of(request);
  Texts body = TextsOf(request);  // a text that is missing is an empty one
  const std::string call = request.Method + " " + request.Path;
  if (call == "GET /v1/me") return me(bearer);
  if (call == "GET /v1/account") return details(bearer);
  if (call == "PATCH /v1/account") {
    if (text::isBlank(body["name"])) return refusal(400, say("the name is empty", "o nome está vazio"));
    bearer.Person->Name = text::trim(body["name"]);
    save();
    return details(bearer);
  }
  if (call == "POST /v1/account/password") return changePassword(bearer, body, say);
  if (call == "POST /v1/account/email") return changeEmail(bearer, body, say, address);
  if (call == "POST /v1/account/delete") return erase(bearer, body, say);
  if (call == "GET /v1/account/sessions") return sessions(bearer);
  std::vector<Device>& devices = bearer.Person->Devices;
  // Taken before a device is removed: devices is a reference, so its size afterwards is the new
  // one. With three devices and one kept, 3 - 1 gives "revoked":2.
  const size_t before = devices.size();
  if (call == "POST /v1/account/sessions/revoke-others") {
    // With the fixed key there is no device to keep, and every session goes.
    signOutOthers(*bearer.Person, bearer.Device);
    save();
    return Reply::json(fmt::format(R"({{"revoked":{}}})", before - devices.size()));
  }
  constexpr std::string_view session = "DELETE /v1/account/sessions/";
  if (!call.starts_with(session)) return refusal(404, say("not found", "não encontrado"));
  // The id is what follows the prefix in the path. A device may end its own session this way, so
  // bearer.Device must not be used from here on.
  std::erase_if(devices, [&](const Device& device) { return device.ID == call.substr(session.size()); });
  if (devices.size() == before) return refusal(404, say("unknown session", "sessão desconhecida"));
  save();
  return {.Status = 204};
}

Reply Accounts::me(const Bearer& bearer) const {
  const Person& person = *bearer.Person;
  api::MeUser user{.ID = person.ID,
                   .Email = person.Email,
                   .Name = person.Name,
                   .Status = person.Status,
                   .CreatedAt = person.CreatedAt,
                   .LastSeenAt = Time::now().utc(),
                   .EmailVerified = person.Verified,
                   .AuthMethods = {"password", "google"}};
  // A bearer has no device only when the fixed key was sent, so only then are the first 12
  // characters of that key told.
  if (!bearer.Device) user.KeyPrefix = ready_.Key.substr(0, 12);
  return Reply::json(json::write(api::Me{user}));
}

Reply Accounts::details(const Bearer& bearer) const {
  const Person& person = *bearer.Person;
  // RecentSignIn holds for ten minutes after the device was added. A token refresh leaves the
  // device's CreatedAt as it is, so it does not start the ten minutes again; with the fixed key
  // the answer is false.
  return Reply::json(json::write(
      api::AccountDetails{.User = {person.ID, person.Email, person.Name, person.Verified, false},
                          .HasPassword = person.hasPassword(),
                          .Methods = {"password", "google"},
                          .RecentSignIn = bearer.Device && Time::now() - bearer.Device->CreatedAt < 10min}));
}

Reply Accounts::sessions(const Bearer& bearer) const {
  std::vector<api::AccountSession> items;
  // The last value marks the session that asks, by comparing addresses. The loop must therefore go
  // by reference: a copied device would have another address and none would be marked.
  for (const Device& device : bearer.Person->Devices)
    items.push_back(
        {device.ID, device.Kind, device.Name, device.CreatedAt, device.LastUsedAt, &device == bearer.Device});
  return Reply::json(R"({"items":)" + json::write(items) + "}");
}

Reply Accounts::changePassword(const Bearer& bearer, Texts& body, const Speech& say) {
  Person& person = *bearer.Person;
  if (!mayChange(person, body["currentPassword"])) return wrongPassword(say);
  // Nine characters are refused and ten pass. signup() has the same limit, so change both
  // together.
  if (text::characters(body["newPassword"]) < 10)
    return refusal(400,
                   say("the password needs at least 10 characters", "a senha precisa de pelo menos 10 caracteres"));
  // The new password and the removed devices are written by one save(). The device that asks stays
  // signed in; the others lose their access tokens as well, because bearerOf() looks for the
  // device at each request.
  person.setPassword(body["newPassword"]);
  signOutOthers(person, bearer.Device);
  save();
  return {.Status = 204};
}

Reply Accounts::changeEmail(const Bearer& bearer, Texts& body, const Speech& say, const std::string& address) {
  if (!mayChange(*bearer.Person, body["password"])) return wrongPassword(say);
  // find() ignores capitals, so the account's own address in other letters counts as taken too.
  if (!text::contains(body["email"], "@") || find(body["email"]))
    return refusal(400, say("this address can't be used", "este endereço não pode ser usado"));
  // The address does not change yet: moves_ holds the person and the new address under the token
  // in the link. That map is not written to the file, so there is nothing to save.
  const std::string token = randomHex(16);
  moves_[token] = {bearer.Person->ID, body["email"]};
  return Reply::json(json::write(Texts{{"devLink", address + "/auth/confirm?token=" + token}}));
}

Reply Accounts::erase(const Bearer& bearer, Texts& body, const Speech& say) {
  if (!mayChange(*bearer.Person, body["password"])) return wrongPassword(say);
  // A copy, because bearer.Person points into people_ and erase_if() moves entries while it
  // compares. Access tokens may stay behind in access_; bearerOf() finds no person for them and
  // refuses.
  const std::string id = bearer.Person->ID;
  std::erase_if(people_, [&](const Person& entry) { return entry.ID == id; });
  // There is always one to sign in with.
  if (!find(ready_.Email)) add(std::string(ready_.Email), std::string(ready_.Name), ready_.Password);
  save();
  return {.Status = 204};
}

// ---- the profile copy ---------------------------------------------------------------------------------------------

namespace {

// The members of the change in the place of those of the target; null removes one.
void layOver(json::Writer& out, const json::Value& target, const json::Value& change) {
  // Anything but an object, a list included, takes the place of the whole target. This is also
  // where the recursion ends.
  if (change.kind() != json::Kind::object) return out.write(change);
  out.open('{');
  // A null writes nothing, so the member is gone. This holds inside nested objects too, even when
  // the target has no such key.
  const auto member = [&](const std::string& key) {
    if (change[key].isNull()) return;
    out.key(key);
    layOver(out, target[key], change[key]);
  };
  // First the target's keys in their order, then those that only the change has. With the target
  // {"a":1,"b":2} and the change {"b":null,"c":3}, a is copied, b is dropped and c is added:
  // {"a":1,"c":3}.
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
  // No lock is taken here: copyOf() and replaceCopy() each take it, and one thread can't lock this
  // mutex twice.
  const auto now = copyOf(email);
  if (!now) return std::nullopt;
  json::Writer whole;
  // A copy that was never made or was deleted has an empty snapshot; the change is then laid over
  // this bare one.
  const std::string before = now->Snapshot.empty() ? R"({"format":1,"sources":{},"state":{}})" : now->Snapshot.text;
  layOver(whole, json::read<json::Value>(before).value_or(json::Value()), change);
  return replaceCopy(email, std::move(device), {std::move(whole.out)});
}

std::optional<ProfileCopy> Accounts::replaceCopy(std::string_view email, std::string device, json::Raw snapshot) {
  std::lock_guard lock(mutex_);
  Person* person = find(email);
  if (!person) return std::nullopt;
  ProfileCopy& copy = person->Copy;
  // The right side is built before the assignment, so copy.Version is still the old number there.
  // It counts on after a deletion too, so a device that knows an older version runs into the check
  // in profile() at its next upload.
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
  // Reads copy when it is called, so after an upload it shows the new version. Size is told even
  // when the snapshot itself is left out.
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
    // Nothing to delete, and no mark is left behind: a later GET still answers no_profile.
    if (copy.Version == 0) return {.Status = 204};
    // The entry stays as a mark with a raised version, so other devices get 410 instead of the 404
    // for a copy that never was. No If-Match is asked for, unlike with an upload.
    copy = {.Version = copy.Version + 1,
            .Deleted = true,
            .UpdatedAt = Time::now().utc(),
            .DeviceName = TextsOf(request)["deviceName"],
            .Snapshot = {}};
    save();
    return {.Status = 204};
  }
  if (request.Method != "PUT") return refusal(405, say("not allowed", "não permitido"));
  // The version that the upload is based on, with its quotes taken off. For a first upload it must
  // be 0, the version of a copy that never was.
  const auto based = text::integer(text::trimOf(request.header("If-Match"), "\""));
  const auto upload = json::read<tasks::PutProfileRequest>(request.Body);
  if (!based || !upload || upload->Snapshot.empty())
    return refusal(400, say("an upload needs a version and a snapshot", "um envio precisa de versão e conteúdo"));
  // When a deletion has raised version 3 to 4, an upload based on 3 gets 410, while one based on 4
  // is taken and makes version 5. The 409 carries the present copy whole, so the device needs no
  // second call to see what changed.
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
