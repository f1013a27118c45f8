/*
 * Reads and writes whole files through `TaskQueue`, with the path as the queue's name. The public
 * calls, the header's templates included, end in `Read` or `Write`, which split the work: the
 * first function uses the disk, the second passes the outcome to the callback. Both hold it by
 * `shared_ptr`, as the call that made it may have returned.
 */
#include "sdk/save/file_wrapper.h"
#include "engine/data/files.h"
#include "engine/data/task_queue.h"
#include "engine/scene/authored.h"
#include "sdk/util/single_instance.h"

void FileWrapper::Created() { KeepSingle(this, instance); }

void FileWrapper::ReadFileAsync(const std::string& path, OnFileReadCallback callback) { Read(path, {}, std::move(callback)); }

void FileWrapper::WriteFileAsync(const std::string& path, std::string contents, OnFileSavedCallback callback) {
  Write(path, [contents = std::move(contents)] { return contents; }, false, std::move(callback));
}

void FileWrapper::AppendFileAsync(const std::string& path, std::string contents, OnFileSavedCallback callback) {
  Write(path, [contents = std::move(contents)] { return contents; }, true, std::move(callback));
}

void FileWrapper::Read(const std::string& path, std::function<void(const std::string&)> parse, OnFileReadCallback callback) {
  // A read must have a callback, as it is called unchecked; a write can do without.
  if (path.empty()) return callback(FileTaskCode::FileNotFound, "");
  struct Result {
    FileTaskCode code = FileTaskCode::FileNotFound;
    std::string text;
  };
  auto result = std::make_shared<Result>();
  TaskQueue::Run(
      path,
      [=] {
        if (!Files::Exists(path)) return;
        std::optional<std::string> text = Files::Read(path);
        result->code = text ? FileTaskCode::Success : FileTaskCode::Error;
        if (!text) return;
        // With a parser the callback gets Success and an empty text, even if the parser could make
        // nothing of it: `Deserialize` then answers with a null pointer.
        if (parse) parse(*text);
        else result->text = std::move(*text);
      },
      [=] { callback(result->code, result->text); });
}

void FileWrapper::Write(const std::string& path, std::function<std::string()> contents, bool append, OnFileSavedCallback callback) {
  if (path.empty()) {
    if (callback) callback(FileTaskCode::FileNotFound);
    return;
  }
  auto written = std::make_shared<bool>(false);
  TaskQueue::Run(
      path, [=] { *written = append ? Files::Append(path, contents()) : Files::Write(path, contents()); },
      [=] { if (callback) callback(*written ? FileTaskCode::Success : FileTaskCode::Error); });
}

REGISTER_COMPONENT(FileWrapper)
