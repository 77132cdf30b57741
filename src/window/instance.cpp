/*
 * Makes the GApplication that keeps the program to one instance and carries the launcher's startup
 * token between launches. The second launch packs its token into the data sent with its
 * activation, and the first gives it to GDK before the "activate" handler runs.
 */
#include <gdk/gdkwayland.h>
#include <gdk/gdkx.h>

#include "base/environment.h"
#include "window/instance_internal.h"

namespace quillon::window {
namespace {

// Sender and receiver must agree on this key.
constexpr const char* tokenKey = "desktop-startup-id";

// In the second launch, of itself.
void addToken(GApplication*, GVariantBuilder* data) {
  const auto given = environmentValue("XDG_ACTIVATION_TOKEN");
  const char* token = given ? given->c_str() : nullptr;
  GdkDisplay* display = gdk_display_get_default();
  if (!token && GDK_IS_X11_DISPLAY(display)) token = gdk_x11_display_get_startup_notification_id(display);
  // An empty token is not sent. GVariant strings must be UTF-8, hence the repair, whose new string
  // the variant takes over.
  if (token && *token)
    g_variant_builder_add(data, "{sv}", tokenKey, g_variant_new_take_string(g_utf8_make_valid(token, -1)));
}

// In the first launch, before its window is shown again.
void useToken(GApplication*, GVariant* data) {
  const char* token = nullptr;
  // "&s" lends a pointer into `data`, so nothing is freed here.
  if (!g_variant_lookup(data, tokenKey, "&s", &token)) return;
  GdkDisplay* display = gdk_display_get_default();
  if (GDK_IS_X11_DISPLAY(display))
    gdk_x11_display_set_startup_notification_id(display, token);
  else if (GDK_IS_WAYLAND_DISPLAY(display))
    gdk_wayland_display_set_startup_notification_id(display, token);
}

}  // namespace

GApplication* newInstance(const std::string& id) {
  // Static, because GLib registers a type name only once in a process. The class adds no fields,
  // so the parent's sizes serve.
  static const GType type = g_type_register_static_simple(
      G_TYPE_APPLICATION, "QuillonInstance", sizeof(GApplicationClass),
      [](gpointer made, gpointer) {
        G_APPLICATION_CLASS(made)->add_platform_data = addToken;
        G_APPLICATION_CLASS(made)->before_emit = useToken;
      },
      sizeof(GApplication), nullptr, GTypeFlags(0));
  return G_APPLICATION(g_object_new(type, "application-id", id.c_str(), nullptr));
}

}  // namespace quillon::window
