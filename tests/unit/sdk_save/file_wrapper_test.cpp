/*
 * Queues reads, writes and appends on a file and checks what their callbacks report. Requests for
 * a real path wait until TaskQueue::Drain runs them in the order they were made, so a later read
 * sees the writes queued before it. Each callback adds a string to heard, and that list shows both
 * results and order.
 */
#include "sdk/save/file_wrapper.h"
#include <gtest/gtest.h>
#include "engine/base/text.h"
#include "engine/data/task_queue.h"
#include "tests/unit/engine_data/temporary_folder.h"
#include "tests/unit/quiet_log.h"

namespace {

struct Note {
  std::string text;
  int number = 0;
};
BOOST_DESCRIBE_STRUCT(Note, (), (text, number))

TEST(FileWrapper, DoesOneThingAfterAnotherWithAFile) {
  QuietLog quiet;
  TemporaryFolder folder;
  const std::string path = folder.path + "/notes.txt", taken = folder.path + "/taken";
  std::vector<std::string> heard;
  auto saved = [&](const char* name) { return [&heard, name](FileTaskCode code) { heard.push_back(Text(name, ' ', EnumName(code))); }; };
  auto read = [&](FileTaskCode code, const std::string& text) { heard.push_back(Text(EnumName(code), ' ', text)); };

  FileWrapper::ReadFileAsync(path, read);
  FileWrapper::WriteFileAsync(path, "old", saved("first"));
  FileWrapper::WriteFileAsync(path, "new");
  FileWrapper::AppendFileAsync(path, "er", saved("more"));
  FileWrapper::ReadFileAsync(path, read);
  // No callback may run inside the call that queues its request.
  EXPECT_TRUE(heard.empty());
  TaskQueue::Drain();
  EXPECT_EQ(heard, (std::vector<std::string>{"FileNotFound ", "first Success", "more Success", "Success newer"}));

  heard.clear();
  FileWrapper::WriteFileAsync("", "text", saved("nowhere"));
  FileWrapper::ReadFileAsync("", read);
  // An empty path is answered at once, without a Drain.
  EXPECT_EQ(heard, (std::vector<std::string>{"nowhere FileNotFound", "FileNotFound "}));

  heard.clear();
  // Makes taken itself a folder with something in it, so no file can take its place.
  ASSERT_TRUE(Files::MakeFolder(taken + "/full"));
  FileWrapper::WriteFileAsync(taken, "text", saved("folder"));
  TaskQueue::Drain();
  EXPECT_EQ(heard, std::vector<std::string>{"folder Error"});
}

TEST(FileWrapper, KeepsRecords) {
  QuietLog quiet;
  TemporaryFolder folder;
  const std::string path = folder.path + "/note.json";
  std::vector<std::string> heard;
  auto take = [&](std::shared_ptr<Note> note) { heard.push_back(note ? Text(note->text, ' ', note->number) : "none"); };
  FileWrapper::Deserialize<Note>(path, take);
  FileWrapper::Serialize(path, Note{"say \"hi\"", 3});
  FileWrapper::Deserialize<Note>(path, take);
  FileWrapper::WriteFileAsync(path, "{\"text\":");
  FileWrapper::Deserialize<Note>(path, take);
  TaskQueue::Drain();
  // A missing file and JSON that breaks off both give a null pointer, not a Note with default
  // values.
  EXPECT_EQ(heard, (std::vector<std::string>{"none", "say \"hi\" 3", "none"}));
}

}  // namespace
