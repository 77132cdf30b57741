/*
 * Tests which paths are accepted as documents and how the desktop's opener is started. The first
 * test fills a folder with files, links and a directory, then compares each path's answer with a
 * real path or an error text. The second puts a script named xdg-open first in PATH and reads back
 * the argument it was given.
 */
#include <fstream>

#include "app/test_app.h"
#include "base/manual_clock.h"

namespace quillon::app {
namespace {

TEST(Documents, FindsOnlyFilesInTheFolder) {
  const auto temporary = *files::TemporaryFolder::create();
  const auto folder = temporary.path() / "files";
  // This makes a directory called "a.pdf": its extension is allowed, so only the test for a
  // regular file refuses it.
  std::filesystem::create_directories(folder / "tailored/a.pdf");
  for (const auto& path : {folder / "Letter.PDF", folder / "run.sh", temporary.path() / "secret.txt"})
    std::ofstream(path) << "x";
  // Both links lie in the folder and have allowed extensions; just their targets differ, one
  // outside and one inside.
  std::filesystem::create_symlink(temporary.path() / "secret.txt", folder / "out.txt");
  std::filesystem::create_symlink(folder / "Letter.PDF", folder / "in.pdf");
  std::filesystem::create_directory_symlink(folder, temporary.path() / "linked");

  // The answer is a canonical path, so the expected one must be too, in case the temporary folder
  // is itself reached by a link.
  const std::string whole = std::filesystem::canonical(folder) / "Letter.PDF";
  const std::string foreign = "can only open files the app created";
  const std::pair<std::string, std::string> cases[] = {
      {"  " + (folder / "Letter.PDF").string() + " ", whole},
      {folder / "in.pdf", whole},
      {folder / "tailored/../Letter.PDF", whole},  // ".." that stays inside
      {folder / "gone.pdf", "file not found: gone.pdf"},
      {"", foreign},
      {"Letter.PDF", foreign},
      {folder, foreign},
      {folder.string() + "/", foreign},
      {folder / "tailored/a.pdf", foreign},  // a folder
      {folder / "run.sh", foreign},
      {folder / "out.txt", foreign},
      {folder / "../secret.txt", foreign},
      {temporary.path() / "secret.txt", foreign},
      {folder.string() + "x/Letter.PDF", foreign},
  };
  for (const auto& [path, expected] : cases) {
    const auto found = FileInside(folder, path);
    EXPECT_EQ(found ? found->string() : found.error().text(), expected) << path;
  }
  // Here the folder is given by its link and the file by its real name, so only the comparison
  // with the real folder can match.
  EXPECT_TRUE(FileInside(temporary.path() / "linked", whole)) << "by the folder's real name";
  // A folder that doesn't exist has no real path, and even an existing file is refused.
  EXPECT_FALSE(FileInside(temporary.path() / "none", whole));
}

TEST(Documents, OpensWithTheDesktop) {
  TestApp app;
  const auto folder = app.folder.path();
  std::filesystem::create_directories(app.data() / "files");
  // A shell would split this name at the blanks and the semicolon. It has to arrive as one
  // argument.
  std::ofstream(app.data() / "files/cv; touch x.pdf") << "x";
  // The script writes to "part" and renames it when done, so the wait below can't find "opened"
  // half written.
  std::ofstream(folder / "xdg-open") << "#!/bin/sh\nprintf %s \"$1\" > " << folder.string() << "/part && mv "
                                     << folder.string() << "/part " << folder.string() << "/opened\n";
  std::filesystem::permissions(folder / "xdg-open", std::filesystem::perms::owner_all);
  standins::Environment path;
  path.set("PATH", folder.string() + ":" + std::getenv("PATH"));
  app.call("OpenPath", (app.data() / "files/cv; touch x.pdf").string());
  ASSERT_TRUE(becomes([&] { return files::exists(folder / "opened"); }));
  EXPECT_EQ(*files::read(folder / "opened"), std::filesystem::canonical(app.data() / "files/cv; touch x.pdf").string());
  // An opener that ends at once with a status other than 0 has to become an error for the user.
  std::ofstream(folder / "xdg-open") << "#!/bin/sh\nexit 3\n";
  EXPECT_EQ(app.failure("OpenPath", (app.data() / "files/cv; touch x.pdf").string()),
            "no program on this computer opens it");
}

}  // namespace
}  // namespace quillon::app
