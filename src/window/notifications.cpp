/*
 * Shows a desktop notification through a blocking D-Bus call and remembers the number the service
 * gave it, so that a later one with the same id replaces it.
 */
#include "base/text.h"
#include "window/notifications_internal.h"

namespace quillon::window {

Result<void> Notifications::send(const std::string& id, const std::string& title, const std::string& body) {
  GError* error = nullptr;
  const auto failed = [&](std::string_view what) {
    Error result = errorf("{}: {}", what, error ? error->message : "unknown error");
    g_clear_error(&error);
    return fail(std::move(result));
  };
  // This and the call below block, so a call on the main thread would hold up the window.
  GDBusConnection* bus = g_bus_get_sync(G_BUS_TYPE_SESSION, nullptr, &error);
  if (!bus) return failed("notifications");
  // Zero asks the service for a new notification.
  uint32_t replaces = 0;
  {
    std::lock_guard lock(mutex_);
    if (const auto place = shown_.find(id); place != shown_.end()) replaces = place->second;
  }
  // D-Bus takes whole characters only. The body is markup.
  const std::string shownTitle = text::repaired(title), shownBody = text::repaired(body);
  // "a < b" becomes "a &lt; b"; unescaped, the service could take it for a tag.
  char* escaped = g_markup_escape_text(shownBody.c_str(), -1);
  GVariantBuilder actions, hints;
  g_variant_builder_init(&actions, G_VARIANT_TYPE("as"));
  g_variant_builder_init(&hints, G_VARIANT_TYPE("a{sv}"));
  g_variant_builder_add(&hints, "{sv}", "desktop-entry", g_variant_new_string("com.quillon.desktop"));
  // g_variant_new() ends both builders and the call takes the floating result, so neither needs
  // freeing. The wait is at most 5000 ms.
  GVariant* answer = g_dbus_connection_call_sync(
      bus, "org.freedesktop.Notifications", "/org/freedesktop/Notifications", "org.freedesktop.Notifications", "Notify",
      g_variant_new("(susssasa{sv}i)", "Quillon", replaces, "com.quillon.desktop", shownTitle.c_str(), escaped,
                    &actions, &hints, -1),
      G_VARIANT_TYPE("(u)"), G_DBUS_CALL_FLAGS_NONE, 5000, nullptr, &error);
  g_free(escaped);
  g_object_unref(bus);
  // On failure `shown_` keeps the earlier number.
  if (!answer) return failed("notifications");
  uint32_t number = 0;
  g_variant_get(answer, "(u)", &number);
  g_variant_unref(answer);
  std::lock_guard lock(mutex_);
  shown_[id] = number;
  return {};
}

}  // namespace quillon::window
