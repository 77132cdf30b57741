/*
 * Keeps secrets in the desktop's keyring through libsecret's blocking calls. Each operation makes
 * a Call, which owns the attributes, the error slot and a cancellable that ends with life_, and
 * looks at the error slot to tell a failure from an empty result. Get and Ready go through unlock,
 * where a mutex and a flag make sure that a user who turned the question away isn't asked again.
 */
#include "auth/keyring.h"

#define SECRET_API_SUBJECT_TO_CHANGE  // storing without a schema
#include <libsecret/secret.h>

namespace quillon::auth {

// What one call needs: the item's attributes, and a way to end it.
class SystemKeychain::Call {
 public:
  Call(const Context& life, std::string_view service, std::string_view account)
      : service_(service),
        account_(account),
        cancellable_(g_cancellable_new()),
        attributes_(g_hash_table_new(g_str_hash, g_str_equal)) {
    // The table stores bare pointers and frees nothing: the texts belong to service_ and account_,
    // which must not change or move while the table is in use. That is also why a Call can't be
    // copied.
    g_hash_table_insert(attributes_, const_cast<char*>("service"), service_.data());
    g_hash_table_insert(attributes_, const_cast<char*>("username"), account_.data());
    handle_ = life.onCancel([this] { g_cancellable_cancel(cancellable_); });
  }
  ~Call() {
    // The handle goes first, because its callback uses the cancellable that is released below.
    handle_.reset();
    g_hash_table_unref(attributes_);
    g_object_unref(cancellable_);
    g_clear_error(&error_);
  }
  Call(const Call&) = delete;
  Call& operator=(const Call&) = delete;

  GHashTable* attributes() const { return attributes_; }
  GCancellable* cancellable() const { return cancellable_; }
  GError** error() { return &error_; }
  bool failed() const { return error_ != nullptr; }
  // Needs an error in the slot: call it after failed(), or after a libsecret call that gave
  // nothing and set one.
  std::unexpected<Error> failure() const { return fail("keyring: {}", std::string_view(error_->message)); }

 private:
  std::string service_, account_;
  GCancellable* cancellable_;
  GHashTable* attributes_;
  GError* error_ = nullptr;
  std::unique_ptr<Context::Handle> handle_;
};

Result<void> SystemKeychain::unlock(Call& call, void* object) {
  // Held while the user is being asked. A second call waits here, then finds the keyring open or
  // the flag set, and asks nothing itself.
  std::lock_guard lock(asking_);
  const auto locked = [&] {
    return SECRET_IS_ITEM(object) ? secret_item_get_locked(SECRET_ITEM(object))
                                  : secret_collection_get_locked(SECRET_COLLECTION(object));
  };
  // Looked at before the flag, so a keyring that was opened in some other way works even after a
  // refusal.
  if (!locked()) return {};
  if (staysLocked_) return fail(ErrLocked);
  // A list of one element on the stack, so there is nothing to free.
  GList objects{object, nullptr, nullptr};
  const int opened = secret_service_unlock_sync(nullptr, &objects, call.cancellable(), nullptr, call.error());
  if (call.failed()) return call.failure();
  if (opened > 0) return {};
  // Nothing was opened and there was no error: the user turned the question away. The flag stays
  // set for the life of this object.
  staysLocked_ = true;
  return fail(ErrLocked);
}

Result<void> SystemKeychain::Delete(std::string_view service, std::string_view account) {
  Call call(life_, service, account);
  const bool removed = secret_service_clear_sync(nullptr, nullptr, call.attributes(), call.cancellable(), call.error());
  if (call.failed()) return call.failure();
  if (!removed) return fail(ErrNoSecret);
  return {};
}

Result<std::string> SystemKeychain::Get(std::string_view service, std::string_view account) {
  Call call(life_, service, account);
  // Searching without the unlock flag also finds locked items and asks nobody, which tells a
  // locked secret from one that doesn't exist.
  GList* found = secret_service_search_sync(nullptr, nullptr, call.attributes(), SECRET_SEARCH_NONE, call.cancellable(),
                                            call.error());
  if (call.failed()) return call.failure();
  if (!found) return fail(ErrNoSecret);
  const auto open = unlock(call, found->data);
  // Freed before TRY, which may return.
  g_list_free_full(found, g_object_unref);
  TRY(open);
  SecretValue* value =
      secret_service_lookup_sync(nullptr, nullptr, call.attributes(), call.cancellable(), call.error());
  if (call.failed()) return call.failure();
  // The item can have been deleted since the search.
  if (!value) return fail(ErrNoSecret);
  gsize size = 0;
  const gchar* bytes = secret_value_get(value, &size);
  // Copied by its size, so zero bytes inside survive, and before the unref that releases the
  // buffer.
  std::string secret(bytes, size);
  secret_value_unref(value);
  return secret;
}

Result<void> SystemKeychain::Ready() {
  // There is no item here; the Call serves for its cancellable and its error slot.
  Call call(life_, {}, {});
  SecretService* keyrings = secret_service_get_sync(SECRET_SERVICE_NONE, call.cancellable(), call.error());
  if (!keyrings) return call.failure();
  SecretCollection* usual = secret_collection_for_alias_sync(keyrings, SECRET_COLLECTION_DEFAULT,
                                                             SECRET_COLLECTION_NONE, call.cancellable(), call.error());
  g_object_unref(keyrings);
  if (call.failed()) return call.failure();
  if (!usual) return fail("keyring: this desktop has no default keyring");
  const auto open = unlock(call, usual);
  g_object_unref(usual);
  return open;
}

Result<void> SystemKeychain::Set(std::string_view service, std::string_view account, std::string_view secret) {
  Call call(life_, service, account);
  const std::string label = fmt::format("Password for '{}' on '{}'", account, service);
  SecretValue* value = secret_value_new(secret.data(), gssize(secret.size()), "text/plain");
  // An item with the same attributes in this collection is replaced, which keeps one secret for
  // each service and account.
  secret_service_store_sync(nullptr, nullptr, call.attributes(), SECRET_COLLECTION_DEFAULT, label.c_str(), value,
                            call.cancellable(), call.error());
  secret_value_unref(value);
  if (call.failed()) return call.failure();
  return {};
}

}  // namespace quillon::auth
