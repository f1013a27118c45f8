/*
 * Lets tests check calls into Java by comparing texts. The Java struct takes the place of
 * JavaCalls, turns each static call into a line with Written and keeps the lines until Calls hands
 * them over. Its objects are shared strings, so one that is passed on as an argument shows up in
 * the line by its own text.
 */
#pragma once
#include "engine/base/text.h"
#include "sdk/native/java_calls.h"

/// A call as a text: "setValue key value".
inline std::string Written(std::string name, const NativeValues& arguments) {
  // An empty value still adds its space. The cast for a JavaObject is unchecked, so the object
  // must hold a std::string, as those from Java::Object do.
  for (const NativeValue& argument : arguments)
    name += " " + std::visit([](const auto& value) -> std::string {
      using T = std::decay_t<decltype(value)>;
      if constexpr (std::is_same_v<T, std::monostate>) return "";
      else if constexpr (std::is_same_v<T, JavaObject>) return value ? *std::static_pointer_cast<std::string>(value) : "null";
      else if constexpr (std::is_same_v<T, std::vector<std::string>>) return Join(value, ",");
      else return Text(value);
    }, argument);
  return name;
}

/// Stands in for Android: notes what is called. Its objects are texts.
struct Java : JavaCalls {
  static JavaObject Object(const std::string& text) { return std::make_shared<std::string>(text); }
  JavaObject CurrentActivity() override { return Object("activity"); }
  JavaObject ApplicationContext(const JavaObject&) override { return Object("context"); }
  JavaObject New(const std::string& className, const std::vector<std::pair<std::string, NativeValue>>& fields) override {
    // Without a dot rfind gives npos, and npos + 1 is 0, so the whole name stays. "a.b.Intent"
    // with a field x of "1" becomes "(Intent,x 1)".
    std::string text = className.substr(className.rfind('.') + 1);
    for (const auto& [name, value] : fields) text += "," + Written(name, {value});
    return Object("(" + text + ")");
  }
  JavaObject Implement(const std::string& interfaceName, Called called) override {
    call = std::move(called);
    return Object(interfaceName);
  }
  NativeValue CallStatic(const std::string& className, const std::string& method, const NativeValues& arguments) override {
    calledClass = className;
    calls.push_back(Written(method, arguments));
    // Asking for the instance doesn't use up or depend on the answer that a test has set.
    return method == "getInstance" ? Object("bridge") : answer;
  }

  std::vector<std::string> Calls() { return std::exchange(calls, {}); }
  std::string calledClass;
  NativeValue answer;                            // to whatever is asked
  std::vector<std::string> calls;
  Called call;                                   // as Java calls what was implemented
};
