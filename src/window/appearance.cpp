/*
 * Keeps GTK's dark theme preference in step with the desktop's color scheme. The settings portal
 * is asked over the session bus, once for the present value and by subscription for later ones;
 * both go through showValue() to show(). Without a bus or an answer, the desktop's own GSettings
 * key is followed instead.
 */
#include <gtk/gtk.h>

#include <string_view>
#include <utility>

#include "window/appearance_internal.h"

namespace quillon::window {
namespace {

constexpr const char* area = "org.freedesktop.appearance";
constexpr const char* setting = "color-scheme";

enum Scheme : guint32 { none = 0, dark = 1, light = 2 };

void show(guint32 scheme) {
  static guint32 shown = none;
  // Starts as `none`, so a first answer without a preference touches nothing.
  if (std::exchange(shown, scheme) == scheme) return;  // each change draws the whole window anew
  GtkSettings* settings = gtk_settings_get_default();
  // No preference gives the property back to GTK's own default, whereas `light` sets it to false
  // explicitly.
  if (scheme == none)
    gtk_settings_reset_property(settings, "gtk-application-prefer-dark-theme");
  else
    g_object_set(settings, "gtk-application-prefer-dark-theme", scheme == dark, nullptr);
}

// Takes the value; some portals wrap it twice.
void showValue(GVariant* value) {
  // The inner value has its own reference before the outer one is released. A uint32 1 wrapped
  // twice takes two rounds and ends as `dark`.
  while (g_variant_is_of_type(value, G_VARIANT_TYPE_VARIANT)) {
    GVariant* inner = g_variant_get_variant(value);
    g_variant_unref(value);
    value = inner;
  }
  if (g_variant_is_of_type(value, G_VARIANT_TYPE_UINT32)) show(g_variant_get_uint32(value));
  g_variant_unref(value);
}

// Desktops without a portal may still keep the choice among their own settings.
void followDesktopSettings() {
  GSettingsSchemaSource* source = g_settings_schema_source_get_default();
  GSettingsSchema* schema =
      source ? g_settings_schema_source_lookup(source, "org.gnome.desktop.interface", TRUE) : nullptr;
  if (!schema) return;
  // GLib aborts the program on a missing schema or key, so both are looked up before use.
  if (g_settings_schema_has_key(schema, setting)) {
    GSettings* settings = g_settings_new_full(schema, nullptr, nullptr);  // lives as long as the program
    const auto read = +[](GSettings* from, const char*, gpointer) {
      char* text = g_settings_get_string(from, setting);
      const std::string_view choice = text;
      show(choice == "prefer-dark" ? dark : choice == "prefer-light" ? light : none);
      g_free(text);
    };
    g_signal_connect(settings, "changed::color-scheme", G_CALLBACK(read), nullptr);
    // Connected first, then read: this applies the present value, and GSettings only promises
    // change signals for a key read while a handler is connected.
    read(settings, setting, nullptr);
  }
  g_settings_schema_unref(schema);
}

void answered(GObject* bus, GAsyncResult* result, gpointer) {
  GVariant* answer = g_dbus_connection_call_finish(G_DBUS_CONNECTION(bus), result, nullptr);
  // Also reached when the portal is missing, doesn't know the setting or exceeds the timeout.
  if (!answer) return followDesktopSettings();
  showValue(g_variant_get_child_value(answer, 0));
  g_variant_unref(answer);
}

void changed(GDBusConnection*, const char*, const char*, const char*, const char*, GVariant* change, gpointer) {
  const char *changedArea = nullptr, *changedSetting = nullptr;
  GVariant* value = nullptr;
  if (!g_variant_is_of_type(change, G_VARIANT_TYPE("(ssv)"))) return;
  // The two strings are borrowed from `change`; `value` is a new reference, which showValue() or
  // the other branch releases.
  g_variant_get(change, "(&s&sv)", &changedArea, &changedSetting, &value);
  if (std::string_view(changedArea) == area && std::string_view(changedSetting) == setting)
    showValue(value);
  else
    g_variant_unref(value);
}

}  // namespace

void followAppearance() {
  g_bus_get(
      G_BUS_TYPE_SESSION, nullptr,
      [](GObject*, GAsyncResult* result, gpointer) {
        GDBusConnection* bus = g_bus_get_finish(result, nullptr);
        if (!bus) return followDesktopSettings();
        constexpr const char *portal = "org.freedesktop.portal.Desktop", *object = "/org/freedesktop/portal/desktop",
                             *settings = "org.freedesktop.portal.Settings";
        // Subscribed before the value is read, so a change in between isn't lost.
        g_dbus_connection_signal_subscribe(bus, portal, settings, "SettingChanged", object, area,
                                           G_DBUS_SIGNAL_FLAGS_NONE, changed, nullptr, nullptr);
        g_dbus_connection_call(bus, portal, object, settings, "Read", g_variant_new("(ss)", area, setting),
                               G_VARIANT_TYPE("(v)"), G_DBUS_CALL_FLAGS_NONE, 5000, nullptr, answered, nullptr);
        g_object_unref(bus);  // the subscription keeps its own
      },
      nullptr);
}

}  // namespace quillon::window
