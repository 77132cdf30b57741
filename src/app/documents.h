#pragma once
// Opens documents that the program made with the desktop's own programs, and nothing else.
#include "app/core.h"

namespace quillon::app {

inline const Error ErrForeignFile =
    i18n::E("can only open files the app created", "só é possível abrir arquivos criados pelo app");

// The real path of a document in the folder: a plain file of a kind that the program makes, not reached by a link that
// leads out of the folder.
Result<files::fs::path> FileInside(const files::fs::path& folder, std::string_view path);
class Documents {
 public:
  explicit Documents(Core& core) : core_(core) {}
  ~Documents() { life_.cancel(); }
  static files::fs::path Folder(const store::Store& store) { return store.Dir() / "files"; }
  Result<void> OpenPath(std::string path);  // works while the program ends, too

 private:
  Core& core_;
  const Context life_;
  TaskGroup opened_;  // each waits for one program of the desktop, which may outlive this one
};

}  // namespace quillon::app
