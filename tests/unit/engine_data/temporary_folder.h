#pragma once
#include <stdlib.h>
#include <filesystem>
#include <string>
#include "engine/data/files.h"
#include "engine/data/preferences.h"
#include "engine/data/task_queue.h"

/// A new empty player's folder for one test.
class TemporaryFolder {
 public:
  TemporaryFolder() {
    char name[] = "/tmp/bimblies_test_XXXXXX";
    path = mkdtemp(name);
    Files::SetPlayerFolder(path);
    Preferences::Reload();
  }
  ~TemporaryFolder() {
    TaskQueue::Wait();                       // one may still write here
    std::filesystem::remove_all(path);
  }

  std::string path;
};
