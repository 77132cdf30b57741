#include "window/window.h"

#include <glib-unix.h>
#include <gtk/gtk.h>
#include <webkit2/webkit2.h>

#include <clocale>
#include <future>
#include <thread>

#include "base/log.h"
#include "base/text.h"
#include "base/url.h"
#include "i18n/i18n.h"
#include "window/appearance_internal.h"
#include "window/bridge_internal.h"
#include "window/instance_internal.h"
#include "window/notifications_internal.h"

namespace quillon::window {
namespace {

constexpr std::string_view origin = "quillon://app/";
// What the page may load, and reach besides its own files.
std::string policyWith(const std::string& reaches) {
  const auto url = Url::parse(reaches);
  const bool isWeb = url && !url->Host.empty() && (url->Scheme == "https" || url->Scheme == "http");
  return "default-src 'none'; script-src 'self'; style-src 'self' 'unsafe-inline'; img-src 'self' data:; base-uri "
         "'none'; form-action 'none'; connect-src 'self'" +
         (isWeb ? " " + url->Scheme + "://" + url->Host : "");
}

const Error ErrNotAWebAddress = i18n::E("that link isn't a web address", "esse link não é um endereço da web");

// OpenURL() asks this for the page's calls and for new windows alike, so "file:" and "mailto:"
// addresses are refused.
bool isWebAddress(const std::string& address) {
  const auto url = Url::parse(address);
  return url && (url->Scheme == "http" || url->Scheme == "https") && !url->Host.empty() &&
         !url->HasUser;  // "https://bank.example@elsewhere.example" looks like another site
}

// The ending decides and its letter case counts. An unlisted one, as in "app.js.map", gets the
// general type, and serve() forbids the view to guess a better one.
const char* mediaType(std::string_view path) {
  static constexpr std::pair<std::string_view, const char*> types[] = {{".html", "text/html; charset=utf-8"},
                                                                       {".js", "text/javascript; charset=utf-8"},
                                                                       {".css", "text/css; charset=utf-8"},
                                                                       {".json", "application/json"},
                                                                       {".svg", "image/svg+xml"},
                                                                       {".png", "image/png"},
                                                                       {".woff2", "font/woff2"}};
  for (const auto& [ending, type] : types)
    if (path.ends_with(ending)) return type;
  return "application/octet-stream";
}

// GTK's patterns tell letter cases apart; "CV.PDF" is a PDF all the same.
std::string anyCase(std::string_view pattern) {
  // ".pdf" becomes ".[pP][dD][fF]". Setting bit 0x20 turns 'P' (0x50) into 'p' (0x70); digits, '.'
  // and '*' don't land among the letters and are copied as they are.
  std::string out;
  for (const char c : pattern) {
    const char lower = char(c | 0x20);
    if (lower >= 'a' && lower <= 'z')
      out += {'[', lower, char(lower ^ 0x20), ']'};
    else
      out += c;
  }
  return out;
}

// Lives on the main thread, but its Shell methods may be called from others. `ending_` is set once
// and never taken back, and whatever could reopen or use the window checks it first.
class Main final : public Shell {
 public:
  explicit Main(const Options& options)
      : options_(options),
        bridge_(
            *options.Methods, options.FaultAnswer, [this](const std::string& script) { evaluate(script); },
            [this] {
              // The bridge wakes from any thread, and flush() must run on the main one. The notice
              // is refreshed along with it.
              later([this] {
                bridge_.flush();
                showNotice();
              });
            }) {
    bridge_.rejection = options.Rejection;
    bridge_.openURL = [this](std::string address) { return OpenURL(std::move(address)); };
    bridge_.setClipboardText = [this](std::string text) { return SetClipboardText(std::move(text)); };
    bridge_.close = [this] { Quit(); };
  }

  Result<Ended> run() {
    g_set_prgname(options_.Id.c_str());  // by this the desktop finds the program's entry and icon
    // Unlike gtk_init(), this returns when there is no display, so the caller gets an error and
    // the process goes on.
    if (!gtk_init_check(nullptr, nullptr)) return fail("the window cannot open: there is no display");
    setlocale(LC_NUMERIC, "C");  // the toolkit took the user's decimal comma
    // For the single instance alone; GtkApplication would take its time with menus and sessions.
    application_ = newInstance(options_.Instance.empty() ? options_.Id : options_.Instance);
    GError* error = nullptr;
    if (!g_application_register(application_, nullptr, &error)) {
      const Error cause(error->message);
      g_error_free(error);
      return fail("the window cannot open: {}", cause);
    }
    // Known only after registering: true when another process already owns the id.
    const bool second = g_application_get_is_remote(application_);
    g_signal_connect(application_, "activate",
                     G_CALLBACK(+[](GApplication*, gpointer self) { static_cast<Main*>(self)->activate(); }), this);
    // GLib calls these from the main loop and not inside the signal handler, so GTK may be used.
    // They go straight to close(), without asking the page as leave() does.
    for (const int signal : {SIGINT, SIGTERM})
      g_unix_signal_add(
          signal,
          [](gpointer self) -> gboolean {
            static_cast<Main*>(self)->close();
            return G_SOURCE_CONTINUE;
          },
          this);
    // In a second launch this passes the activation to the first and returns; otherwise it runs
    // until g_application_quit().
    g_application_run(application_, 0, nullptr);
    if (second) {
      gdk_notify_startup_complete();  // no window of this process will end the launcher's waiting
      return Ended::otherInstance;
    }
    if (closing_.joinable()) closing_.join();
    // `startHangs_` is written by the closing thread, so it is read only after the join. Calls get
    // another 100 ms to finish before the caller is told that some still run.
    return !startHangs_ && bridge_.waitForCalls(100ms) ? Ended::closed : Ended::callsRunning;
  }

  // ---- Shell ----
  void Emit(std::string event, std::string payload) override { bridge_.emit(event, payload); }

  Result<void> OpenURL(std::string address) override {
    if (!isWebAddress(address)) return fail(ErrNotAWebAddress);
    // The calling thread waits for the answer, which is why the lambda may refer to its locals.
    return onMain<Result<void>>([&]() -> Result<void> {
      GError* error = nullptr;
      if (gtk_show_uri_on_window(nullptr, address.c_str(), GDK_CURRENT_TIME, &error)) return {};
      const Error cause(error ? error->message : "unknown error");
      g_clear_error(&error);
      return i18n::Errorf("no web browser could be opened: {}", "não foi possível abrir um navegador: {}", cause);
    });
  }

  Result<void> SetClipboardText(std::string text) override {
    return onMain<Result<void>>([&]() -> Result<void> {
      GtkClipboard* clipboard = gtk_clipboard_get(GDK_SELECTION_CLIPBOARD);
      if (!clipboard) return fail("there is no clipboard");
      gtk_clipboard_set_text(clipboard, text.data(), int(text.size()));
      gtk_clipboard_store(clipboard);  // stays when the program has ended
      return {};
    });
  }

  // The dialog never holds up the main loop, and closing the window closes it.
  Result<std::string> OpenFile(std::string title, FileFilter filter) override {
    std::promise<std::string> answer;
    later([&] {
      // A second request doesn't wait: it gets the empty path at once, as if cancelled, and the
      // open dialog is left alone.
      if (ending_ || chosen_) return answer.set_value("");  // one dialog at a time
      // The promise lives on the waiting thread's stack and stays valid until chose() sets its
      // value.
      chosen_ = &answer;
      dialog_ = gtk_file_chooser_native_new(title.c_str(), GTK_WINDOW(window_), GTK_FILE_CHOOSER_ACTION_OPEN, nullptr,
                                            nullptr);
      GtkFileFilter* shown = gtk_file_filter_new();
      gtk_file_filter_set_name(shown, filter.Name.c_str());
      for (const auto& pattern : filter.Patterns) gtk_file_filter_add_pattern(shown, anyCase(pattern).c_str());
      // The chooser takes over the filter's floating reference.
      gtk_file_chooser_add_filter(GTK_FILE_CHOOSER(dialog_), shown);
      gtk_native_dialog_set_modal(GTK_NATIVE_DIALOG(dialog_), TRUE);
      g_signal_connect(dialog_, "response", G_CALLBACK(+[](GtkNativeDialog*, int response, gpointer self) {
                         // Any response but accepting, such as Cancel or Escape, counts as no
                         // choice.
                         static_cast<Main*>(self)->chose(response == GTK_RESPONSE_ACCEPT);
                       }),
                       this);
      gtk_native_dialog_show(GTK_NATIVE_DIALOG(dialog_));
    });
    return answer.get_future().get();
  }

  Result<void> Notify(std::string id, std::string title, std::string body) override {
    return notifications_.send(id, title, body);
  }
  void Show() override {
    later([this] { present(); });
  }
  void Quit() override {
    later([this] { close(); });
  }

 private:
  // ---- the main thread ----
  // Not g_main_context_invoke: when the loop has ended, that would run the work on the calling thread.
  static void later(std::function<void()> work) {
    // Sources of equal priority run in the order they were added, so work posted first runs first.
    // The last argument frees the function once the source is gone.
    g_idle_add_full(
        G_PRIORITY_DEFAULT,
        [](gpointer data) -> gboolean {
          (*static_cast<std::function<void()>*>(data))();
          return G_SOURCE_REMOVE;
        },
        new std::function<void()>(std::move(work)),
        [](gpointer data) { delete static_cast<std::function<void()>*>(data); });
  }
  template <class T>
  T onMain(const std::function<T()>& work) {
    // Posting and then waiting on the main thread would wait for itself forever.
    if (std::this_thread::get_id() == mainThread_) return work();
    std::promise<T> promise;
    later([&] { promise.set_value(work()); });
    return promise.get_future().get();
  }

  // Runs for this launch's own activation and again for each later launch, which only brings the
  // window forward.
  void activate() {
    if (ending_) return;  // a second launch while this one ends
    if (window_) return present();
    // GApplication knows nothing of a plain GTK window and would end the loop without this hold.
    g_application_hold(application_);
    openWindow();
    startup_ = std::thread([this] {
      (void)guarded("startup", [this] {
        if (options_.Startup) options_.Startup(*this);
      });
      // Set after a failed start too, because the closing thread waits for it.
      startupEnd_.set_value();
      later([this] { started(); });
    });
  }

  void present() {
    // Show() may be called by the start or by a late call, when the window is already going.
    if (!window_ || ending_) return;
    gtk_window_deiconify(GTK_WINDOW(window_));
    gtk_widget_show(window_);
    gtk_window_present(GTK_WINDOW(window_));
  }

  void openWindow() {
    // The view must exist before its signals are connected, and those must be connected before
    // load(), or the first events would be missed.
    newView();
    followView();
    window_ = gtk_window_new(GTK_WINDOW_TOPLEVEL);
    gtk_window_set_title(GTK_WINDOW(window_), options_.Title.c_str());
    gtk_window_set_icon_name(GTK_WINDOW(window_), options_.Id.c_str());
    const auto [width, height] = sizeOnScreen();
    gtk_window_set_default_size(GTK_WINDOW(window_), width, height);
    GtkWidget* parts = gtk_box_new(GTK_ORIENTATION_VERTICAL, 0);
    if (options_.Notice) gtk_box_pack_start(GTK_BOX(parts), newNotice(), FALSE, FALSE, 0);
    gtk_box_pack_start(GTK_BOX(parts), GTK_WIDGET(view_), TRUE, TRUE, 0);
    gtk_container_add(GTK_CONTAINER(window_), parts);
    g_signal_connect(window_, "delete-event", G_CALLBACK(+[](GtkWidget*, GdkEvent*, gpointer self) -> gboolean {
                       static_cast<Main*>(self)->leave();
                       // TRUE keeps GTK from destroying the window; leave() decides whether it
                       // closes.
                       return TRUE;
                     }),
                     this);
    load();  // takes the web view a while: its process starts while the window is drawn and the program comes to life
    gtk_widget_show_all(window_);
    followAppearance();
  }

  void newView() {
    WebKitWebContext* context = newContext();
    WebKitUserContentManager* content = newContent();
    WebKitSettings* settings = newSettings();
    view_ = WEBKIT_WEB_VIEW(g_object_new(WEBKIT_TYPE_WEB_VIEW, "web-context", context, "user-content-manager", content,
                                         "settings", settings, nullptr));
    // The view holds references of its own, so ours are dropped.
    g_object_unref(content);
    g_object_unref(settings);
    g_object_unref(context);
    // Seen until the page has drawn itself; without it the view would start out white.
    const GdkRGBA background{248 / 255.0, 250 / 255.0, 252 / 255.0, 1};
    webkit_web_view_set_background_color(view_, &background);
  }

  WebKitWebContext* newContext() {
    // Without a storage folder nothing the page stores outlives the process.
    WebKitWebsiteDataManager* data =
        options_.StorageFolder.empty()
            ? webkit_website_data_manager_new_ephemeral()
            : webkit_website_data_manager_new("base-data-directory", options_.StorageFolder.c_str(),
                                              "base-cache-directory", options_.CacheFolder.c_str(), nullptr);
    WebKitWebContext* context = webkit_web_context_new_with_website_data_manager(data);
    g_object_unref(data);
    // With the smallest cache, what the page's parser asks for ahead is forgotten and read a second time.
    webkit_web_context_set_cache_model(context, WEBKIT_CACHE_MODEL_DOCUMENT_BROWSER);
    const char* languages[] = {options_.Language.c_str(), nullptr};
    webkit_web_context_set_preferred_languages(context, languages);
    WebKitSecurityManager* security = webkit_web_context_get_security_manager(context);
    // WebKit treats an unknown scheme as insecure and refuses it some features and requests across
    // origins, hence both registrations.
    webkit_security_manager_register_uri_scheme_as_secure(security, "quillon");
    webkit_security_manager_register_uri_scheme_as_cors_enabled(security, "quillon");
    webkit_web_context_register_uri_scheme(
        context, "quillon",
        [](WebKitURISchemeRequest* request, gpointer self) { static_cast<Main*>(self)->serve(request); }, this,
        nullptr);
    return context;
  }

  // The page's object, and the way back from it.
  WebKitUserContentManager* newContent() {
    WebKitUserContentManager* content = webkit_user_content_manager_new();
    // Injected only into the top frame of the program's own pages, and before their scripts run,
    // so those find the object ready.
    const char* allowed[] = {"quillon://app/*", nullptr};
    WebKitUserScript* script =
        webkit_user_script_new(bridge_.startScript().c_str(), WEBKIT_USER_CONTENT_INJECT_TOP_FRAME,
                               WEBKIT_USER_SCRIPT_INJECT_AT_DOCUMENT_START, allowed, nullptr);
    webkit_user_content_manager_add_script(content, script);
    webkit_user_script_unref(script);
    // Connected before the handler is registered, so that no message can arrive unheard. The name
    // after "::" must be that of the handler, which the start script posts to.
    g_signal_connect(content, "script-message-received::quillon",
                     G_CALLBACK(+[](WebKitUserContentManager*, WebKitJavascriptResult* result, gpointer self) {
                       char* message = jsc_value_to_string(webkit_javascript_result_get_js_value(result));
                       static_cast<Main*>(self)->bridge_.receive(message);
                       // receive() takes a string of its own, so the C string can go at once.
                       g_free(message);
                     }),
                     this);
    webkit_user_content_manager_register_script_message_handler(content, "quillon");
    return content;
  }

  WebKitSettings* newSettings() const {
    WebKitSettings* settings = webkit_settings_new();
    webkit_settings_set_hardware_acceleration_policy(
        settings, options_.Drawing == Acceleration::always     ? WEBKIT_HARDWARE_ACCELERATION_POLICY_ALWAYS
                  : options_.Drawing == Acceleration::onDemand ? WEBKIT_HARDWARE_ACCELERATION_POLICY_ON_DEMAND
                                                               : WEBKIT_HARDWARE_ACCELERATION_POLICY_NEVER);
    webkit_settings_set_enable_back_forward_navigation_gestures(settings, FALSE);
    return settings;
  }

  void followView() {
    g_signal_connect(
        view_, "decide-policy",
        G_CALLBACK(+[](WebKitWebView*, WebKitPolicyDecision* decision, WebKitPolicyDecisionType type,
                       gpointer self) -> gboolean { return static_cast<Main*>(self)->decide(decision, type); }),
        this);
    g_signal_connect(view_, "permission-request",
                     G_CALLBACK(+[](WebKitWebView*, WebKitPermissionRequest* request, gpointer) -> gboolean {
                       // The page gets no camera, location or other permission; TRUE says that the
                       // request is dealt with.
                       webkit_permission_request_deny(request);
                       return TRUE;
                     }),
                     nullptr);
    g_signal_connect(view_, "context-menu",
                     G_CALLBACK(+[](WebKitWebView*, WebKitContextMenu* menu, GdkEvent*, WebKitHitTestResult*,
                                    gpointer) -> gboolean { return keepEditing(menu); }),
                     nullptr);
    // GDK has a name of its own for Tab with Shift, which the page would be told as no key at all.
    g_signal_connect(view_, "key-press-event", G_CALLBACK(+[](GtkWidget*, GdkEventKey* event, gpointer) -> gboolean {
                       // The event is changed in place and FALSE lets the view go on handling it,
                       // now as Tab with the Shift state still set.
                       if (event->keyval == GDK_KEY_ISO_Left_Tab) event->keyval = GDK_KEY_Tab;
                       return FALSE;
                     }),
                     nullptr);
    g_signal_connect(view_, "load-changed", G_CALLBACK(+[](WebKitWebView*, WebKitLoadEvent event, gpointer self) {
                       // The start of a load turns events off, and its commit and finish turn them
                       // on. The old page's listeners are gone by then.
                       if (event != WEBKIT_LOAD_REDIRECTED)
                         static_cast<Main*>(self)->bridge_.pageLoads(event >= WEBKIT_LOAD_COMMITTED);
                     }),
                     this);
    g_signal_connect(view_, "web-process-terminated",
                     G_CALLBACK(+[](WebKitWebView*, WebKitWebProcessTerminationReason, gpointer self) {
                       static_cast<Main*>(self)->pageDied();
                     }),
                     this);
  }

  // A large scale leaves few points on a small screen, and a button beyond its edge can't be reached.
  std::pair<int, int> sizeOnScreen() const {
    GdkDisplay* display = gdk_display_get_default();
    // Wayland names no primary monitor, so the first one stands in; with none at all the wished
    // size is used unchanged.
    GdkMonitor* monitor = gdk_display_get_primary_monitor(display);
    if (!monitor) monitor = gdk_display_get_monitor(display, 0);
    if (!monitor) return {options_.Width, options_.Height};
    GdkRectangle free;
    gdk_monitor_get_workarea(monitor, &free);
    // A wish for 1200 by 800 on a work area of 960 by 510 opens at 960 by 510.
    return {std::min(options_.Width, free.width), std::min(options_.Height, free.height)};
  }

  GtkWidget* newNotice() {
    notice_ = gtk_label_new(nullptr);
    gtk_label_set_line_wrap(GTK_LABEL(notice_), TRUE);
    gtk_label_set_justify(GTK_LABEL(notice_), GTK_JUSTIFY_CENTER);
    GtkCssProvider* looks = gtk_css_provider_new();
    gtk_css_provider_load_from_data(
        looks, "label { background: #b45309; color: #ffffff; font-weight: bold; padding: 4px 12px; }", -1, nullptr);
    gtk_style_context_add_provider(gtk_widget_get_style_context(notice_), GTK_STYLE_PROVIDER(looks),
                                   GTK_STYLE_PROVIDER_PRIORITY_APPLICATION);
    g_object_unref(looks);
    showNotice();
    return notice_;
  }
  void showNotice() {
    // There is no label when the options give no Notice, and then Notice must not be called.
    if (!notice_ || ending_) return;
    const std::string text = options_.Notice();
    // This runs after each flush; comparing first spares a new layout when nothing changed.
    if (text != gtk_label_get_text(GTK_LABEL(notice_))) gtk_label_set_text(GTK_LABEL(notice_), text.c_str());
  }

  // Copying and pasting stay; "reload" and "back" mean nothing here.
  static gboolean keepEditing(WebKitContextMenu* menu) {
    // Removing an entry changes the menu's own list, so the walk goes over a copy.
    GList* items = g_list_copy(webkit_context_menu_get_items(menu));
    for (GList* item = items; item; item = item->next) {
      auto* entry = WEBKIT_CONTEXT_MENU_ITEM(item->data);
      switch (webkit_context_menu_item_get_stock_action(entry)) {
        case WEBKIT_CONTEXT_MENU_ACTION_COPY:
        case WEBKIT_CONTEXT_MENU_ACTION_CUT:
        case WEBKIT_CONTEXT_MENU_ACTION_PASTE:
        case WEBKIT_CONTEXT_MENU_ACTION_DELETE:
        case WEBKIT_CONTEXT_MENU_ACTION_SELECT_ALL:
        case WEBKIT_CONTEXT_MENU_ACTION_SPELLING_GUESS: break;
        // Separators have no stock action and go as well.
        default: webkit_context_menu_remove(menu, entry);
      }
    }
    g_list_free(items);
    // TRUE suppresses the menu, so an empty one isn't shown.
    return webkit_context_menu_get_n_items(menu) == 0;
  }

  // The path "/" becomes "index.html" in serve().
  void load() { webkit_web_view_load_uri(view_, std::string(origin).c_str()); }

  // The page asks for the program's state once and never again: it gets its first file only now.
  void started() {
    // Set before the loop, or serve() would put each request back into `early_`.
    started_ = true;
    for (WebKitURISchemeRequest* request : std::exchange(early_, {})) {
      if (!ending_) serve(request);
      // Releases the reference that serve() took when it kept the request.
      g_object_unref(request);
    }
  }

  // Runs and batches go on in the program; the new page takes them over.
  void pageDied() {
    if (ending_) return;
    // Events are dropped until the new page's load is committed.
    bridge_.pageLoads(false);
    const auto now = std::chrono::steady_clock::now();
    // A death 4 seconds after the last one waits 3000 ms before loading again; one a minute later
    // waits 50 ms.
    const bool again = now - lastDeath_ < 10s;  // don't spin when it dies at once
    lastDeath_ = now;
    log::error("the page's process ended; the page is loaded again");
    g_timeout_add(
        again ? 3000 : 50,
        [](gpointer self) -> gboolean {
          // Asked again when the timer fires, since the window may have closed meanwhile.
          if (!static_cast<Main*>(self)->ending_) static_cast<Main*>(self)->load();
          return G_SOURCE_REMOVE;
        },
        this);
  }

  void serve(WebKitURISchemeRequest* request) {
    // WebKit's request is valid only while referenced, so it is kept with a reference until
    // started() answers it.
    if (!started_) return early_.push_back(WEBKIT_URI_SCHEME_REQUEST(g_object_ref(request)));
    const auto url = Url::parse(webkit_uri_scheme_request_get_uri(request));
    std::optional<std::string_view> file;
    std::string path = url && url->Host == "app" ? std::string(text::trimLeftOf(url->Path, "/")) : "?";
    if (path.empty()) path = "index.html";
    if (options_.Files) file = options_.Files(path);
    if (!file) {
      GError* error = g_error_new(G_FILE_ERROR, G_FILE_ERROR_NOENT, "no such file: %s", path.c_str());
      webkit_uri_scheme_request_finish_error(request, error);
      g_error_free(error);
      return;
    }
    // The bytes are not copied: what Files returns must stay in memory until WebKit has read it.
    GInputStream* stream = g_memory_input_stream_new_from_data(file->data(), gssize(file->size()), nullptr);
    WebKitURISchemeResponse* response = webkit_uri_scheme_response_new(stream, gint64(file->size()));
    webkit_uri_scheme_response_set_content_type(response, mediaType(path));
    SoupMessageHeaders* headers = soup_message_headers_new(SOUP_MESSAGE_HEADERS_RESPONSE);
    soup_message_headers_append(headers, "Content-Type", mediaType(path));  // own headers replace the response's type
    soup_message_headers_append(headers, "Content-Security-Policy", policy_.c_str());
    // The view must take the type as given and not guess it from the content.
    soup_message_headers_append(headers, "X-Content-Type-Options", "nosniff");
    webkit_uri_scheme_response_set_http_headers(response, headers);  // takes them
    webkit_uri_scheme_request_finish_with_response(request, response);
    g_object_unref(response);
    g_object_unref(stream);
  }

  gboolean decide(WebKitPolicyDecision* decision, WebKitPolicyDecisionType type) {
    // FALSE leaves the decision to WebKit's default, as it does below for the program's own pages.
    if (type == WEBKIT_POLICY_DECISION_TYPE_RESPONSE) return FALSE;
    auto* navigation = WEBKIT_NAVIGATION_POLICY_DECISION(decision);
    const std::string address = webkit_uri_request_get_uri(
        webkit_navigation_action_get_request(webkit_navigation_policy_decision_get_navigation_action(navigation)));
    if (type == WEBKIT_POLICY_DECISION_TYPE_NEW_WINDOW_ACTION) {
      // A link that wants a new window goes to the user's browser; no second window opens here. A
      // refusal is only logged, as no call of the page waits for it.
      if (const auto opened = OpenURL(address); !opened) log::warning("{}", opened.error());
    } else if (address.starts_with(origin)) {
      return FALSE;
    }
    webkit_policy_decision_ignore(decision);  // a file dropped on the window, a link in a job's text
    return TRUE;
  }

  void evaluate(const std::string& script) {
    // Null once the window is being destroyed; scripts that come later are dropped.
    if (view_)
      webkit_web_view_evaluate_javascript(view_, script.data(), gssize(script.size()), nullptr, nullptr, nullptr,
                                          nullptr, nullptr);
  }

  void chose(bool accepted) {
    // close() calls this whether or not a dialog is open.
    if (!chosen_) return;
    std::string path;
    // A file without a local path gives null, and so the same empty answer as cancelling.
    char* name = accepted ? gtk_file_chooser_get_filename(GTK_FILE_CHOOSER(dialog_)) : nullptr;
    if (name) path = name;
    g_free(name);
    // Destroying a native dialog hides it but doesn't release our reference, so the next line
    // does.
    gtk_native_dialog_destroy(GTK_NATIVE_DIALOG(dialog_));
    g_object_unref(std::exchange(dialog_, nullptr));
    // `chosen_` is cleared before the value is set: from then on the waiting thread returns and
    // its promise is gone.
    std::exchange(chosen_, nullptr)->set_value(std::move(path));
  }

  // The user closes the window. The page may have to ask him something first, and closes it then; one that hangs may
  // not.
  void leave() {
    // The page has no files yet, so there is nobody to ask.
    if (!started_) return close();
    // A second click while the page is being asked doesn't ask again.
    if (ending_ || std::exchange(leaving_, true)) return;
    // With a patience of 2 seconds, a page that hasn't answered after 2000 ms is taken to ask
    // nothing, and the window closes.
    patience_ = g_timeout_add(
        guint(std::chrono::duration_cast<std::chrono::milliseconds>(options_.PagePatience).count()),
        [](gpointer self) -> gboolean { return static_cast<Main*>(self)->left(false), G_SOURCE_REMOVE; }, this);
    webkit_web_view_call_async_javascript_function(
        view_, "return await __quillon.leaving()", -1, nullptr, nullptr, nullptr, nullptr,
        [](GObject* view, GAsyncResult* result, gpointer self) {
          GError* error = nullptr;
          JSCValue* value =
              webkit_web_view_call_async_javascript_function_finish(WEBKIT_WEB_VIEW(view), result, &error);
          // A script error or a dead page gives no value, which counts as not asking.
          const bool asks = value && jsc_value_to_boolean(value);
          if (value) g_object_unref(value);
          g_clear_error(&error);
          auto* const main = static_cast<Main*>(self);
          if (!main->leaving_) return;  // it came too late
          // Left running, the timer would close the window while the page shows its question.
          g_source_remove(main->patience_);
          main->left(asks);
        },
        this);
  }
  void left(bool asks) {
    // Cleared also when the page asks, so that a later click on the close button asks it anew. The
    // page itself closes the window through runtime.close.
    leaving_ = false;
    if (!asks) close();
  }

  // The window goes at once; the program ends behind it while this loop keeps turning, because calls that are being
  // finished may still need it.
  void close() {
    if (ending_ || !window_) return;
    // Set first, so that a dialog, reload or activation that comes from here on finds the window
    // ending.
    ending_ = true;
    // Answers a waiting OpenFile() with an empty path; its thread would otherwise wait forever for
    // a dialog of a hidden window.
    chose(false);
    gtk_widget_hide(window_);
    if (!started_) return end();  // there is no page yet
    // The timer and the page's answer both lead to end(), and whichever comes first counts.
    g_timeout_add(
        guint(std::chrono::duration_cast<std::chrono::milliseconds>(options_.PagePatience).count()),
        [](gpointer self) -> gboolean { return static_cast<Main*>(self)->end(), G_SOURCE_REMOVE; }, this);
    webkit_web_view_call_async_javascript_function(
        view_, "await __quillon.closing()", -1, nullptr, nullptr, nullptr, nullptr,
        [](GObject* view, GAsyncResult* result, gpointer self) {
          GError* error = nullptr;  // the page may have died, or not have come so far
          if (JSCValue* value =
                  webkit_web_view_call_async_javascript_function_finish(WEBKIT_WEB_VIEW(view), result, &error))
            g_object_unref(value);
          g_clear_error(&error);
          static_cast<Main*>(self)->end();
        },
        this);
  }

  void end() {
    // The second caller, timer or page, stops here, so Closing runs once and only one thread is
    // started.
    if (std::exchange(pageLeft_, true)) return;
    if (options_.Closing) options_.Closing();
    // A thread of its own, because waiting here would stop the loop that unfinished calls need for
    // onMain().
    closing_ = std::thread([this] {
      // A hidden window that never ends would swallow every later launch.
      startHangs_ = startupEnd_.get_future().wait_for(options_.StartPatience) != std::future_status::ready;
      // A start that hangs is neither joined nor followed by Shutdown, which could otherwise run
      // beside it.
      if (startHangs_) {
        log::error("the program's start still runs after {}; ending without it", durationText(options_.StartPatience));
      } else {
        // Short, as the start has already reported its end; Shutdown therefore begins only after
        // Startup has returned.
        startup_.join();
        (void)guarded("shutdown", [this] {
          if (options_.Shutdown) options_.Shutdown();
        });
      }
      // Widgets may be destroyed only on the main thread. The view is forgotten first, so that
      // evaluate() can't reach it afterwards.
      later([this] {
        GtkWidget* window = window_;
        view_ = nullptr;
        gtk_widget_destroy(window);
        g_application_quit(application_);
      });
    });
  }

  const Options options_;  // of its own: a start that hangs still uses them when run() has returned
  // Built from `options_`, so it must be declared after it: members are initialised in the order
  // of declaration.
  const std::string policy_ = policyWith(options_.Reaches);
  // The thread that creates this object must be the one that runs the loop, since onMain()
  // compares against it.
  const std::thread::id mainThread_ = std::this_thread::get_id();
  Notifications notifications_;
  Bridge bridge_;
  GApplication* application_ = nullptr;
  GtkWidget* window_ = nullptr;
  WebKitWebView* view_ = nullptr;
  GtkWidget* notice_ = nullptr;
  GtkFileChooserNative* dialog_ = nullptr;       // while the user chooses a file,
  std::promise<std::string>* chosen_ = nullptr;  // for whom he does
  // Used on the main thread alone, hence without a lock.
  bool started_ = false, leaving_ = false, ending_ = false, pageLeft_ = false;
  guint patience_ = 0;                          // while the page may still answer whether it asks something
  std::vector<WebKitURISchemeRequest*> early_;  // of the page, before the program had started
  std::chrono::steady_clock::time_point lastDeath_{};
  std::promise<void> startupEnd_;
  bool startHangs_ = false;  // when the window closes
  std::thread startup_, closing_;
};

}  // namespace

// Returns when the window has ended, or soon when another instance took the launch over. The
// Bindings in the options are only referred to and must live as long as calls may run.
Result<Ended> Run(const Options& options) {
  // Never destroyed: calls that still run at the end may use it until the process is gone.
  return (new Main(options))->run();
}

}  // namespace quillon::window
