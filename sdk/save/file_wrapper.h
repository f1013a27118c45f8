#pragma once
#include <functional>
#include <memory>
#include <string>
#include "engine/data/describe.h"
#include "engine/scene/component.h"

BOOST_DEFINE_ENUM_CLASS(FileTaskCode, NotCompleted, Success, FileNotFound, Error)

/// Whole text files on worker threads, answered on the main thread. Operations on one path run one after another in the
/// order asked. An empty path is answered at once, with FileNotFound.
class FileWrapper : public Component {
 public:
  using OnFileReadCallback = std::function<void(FileTaskCode code, const std::string& text)>;
  using OnFileSavedCallback = std::function<void(FileTaskCode code)>;

  static void ReadFileAsync(const std::string& path, OnFileReadCallback callback);
  static void WriteFileAsync(const std::string& path, std::string contents, OnFileSavedCallback callback = {});
  static void AppendFileAsync(const std::string& path, std::string contents, OnFileSavedCallback callback = {});

  /// A record as JSON; turning it into text and back is the worker's part too.
  template <class T>
  static void Serialize(const std::string& path, const T& record, OnFileSavedCallback callback = {}) {
    Write(path, [record] { return ToJson(record).ToText(); }, false, std::move(callback));
  }
  template <class T>
  static void Deserialize(const std::string& path, std::function<void(std::shared_ptr<T>)> callback) {
    auto result = std::make_shared<std::shared_ptr<T>>();
    Read(
        path,
        [result](const std::string& text) {
          std::string error;
          Json json = Json::Parse(text, &error);
          auto record = std::make_shared<T>();
          if (error.empty() && FromJson(json, *record)) *result = record;
        },
        [result, callback](FileTaskCode, const std::string&) { callback(*result); });
  }

  void Created() override;

  static inline Ref<FileWrapper> instance;

  BOOST_DESCRIBE_CLASS(FileWrapper, (Component), (), (), ())

 private:
  static void Read(const std::string& path, std::function<void(const std::string&)> parse, OnFileReadCallback callback);
  static void Write(const std::string& path, std::function<std::string()> contents, bool append, OnFileSavedCallback callback);
};
