#pragma once
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <variant>
#include <vector>

// What goes to a phone's libraries and comes back from them.
using JavaObject = std::shared_ptr<void>;
using NativeValue = std::variant<std::monostate, bool, int, std::string, std::vector<std::string>, JavaObject>;
using NativeValues = std::vector<NativeValue>;

/// Android's Java side. A phone build puts its own in here before the first scene, and then all of the maker's plugins are called
/// by their Java classes: on the main thread, and from within what they call themselves. What fails there throws.
class JavaCalls {
 public:
  virtual ~JavaCalls() = default;
  virtual JavaObject CurrentActivity() = 0;
  virtual JavaObject ApplicationContext(const JavaObject& activity) = 0;
  virtual JavaObject New(const std::string& className, const std::vector<std::pair<std::string, NativeValue>>& fields) = 0;
  /// An object that implements the interface: what Java calls of it arrives in `called`, on whatever thread.
  using Called = std::function<void(const std::string& method, const std::vector<std::string>& texts)>;
  virtual JavaObject Implement(const std::string& interfaceName, Called called) = 0;
  virtual NativeValue CallStatic(const std::string& className, const std::string& method, const NativeValues& arguments) = 0;

  /// The one object that most plugins keep of their class; none when it can't be had.
  JavaObject GetInstance(const std::string& className, const JavaObject& activity) {
    const NativeValue answer = CallStatic(className, "getInstance", {activity});
    const JavaObject* object = std::get_if<JavaObject>(&answer);
    return object ? *object : nullptr;
  }

  static inline std::unique_ptr<JavaCalls> instance;
};
