#pragma once
#include <array>
#include <functional>
#include <map>
#include <string>
#include <tuple>
#include <typeinfo>
#include <vector>
#include <boost/core/demangle.hpp>
#include "engine/base/text.h"
#include "engine/data/describe.h"
#include "engine/scene/component.h"

/// The names and values behind a link's question mark, still percent-encoded.
using LinkQuery = std::map<std::string, std::string>;

/// Serves the links SCHEME://AUTHORITY/ROUTE?NAME=VALUE of one scheme and authority. Each route calls an operation, whose
/// arguments come from the query by their names; what is missing or can't be read stays empty:
///
///     DeepLinkHandler() : DeepLinkController("wobblets", "deeplink") { Route("open", &DeepLinkHandler::OpenScene, {"sceneName"}); }
class DeepLinkController : public Component {
 public:
  struct RouteMethodInstance {
    std::string route;
    std::function<void(const LinkQuery&)> call;
  };
  std::string scheme, authority;
  std::vector<RouteMethodInstance> routes;

  BOOST_DESCRIBE_CLASS(DeepLinkController, (Component), (), (), ())

 protected:
  DeepLinkController(std::string scheme, std::string authority) : scheme(std::move(scheme)), authority(std::move(authority)) {}

  template <class T, class... Args>
  void Route(std::string route, void (T::*method)(Args...), std::array<const char*, sizeof...(Args)> names) {
    routes.push_back({std::move(route), [this, method, names](const LinkQuery& query) {
      std::tuple<std::remove_cvref_t<Args>...> values;
      size_t at = 0;
      std::apply([&](auto&... value) { (Read(query, names[at++], value), ...); }, values);
      std::apply([&](auto&... value) { (static_cast<T*>(this)->*method)(value...); }, values);
    }});
  }

 private:
  template <class T>
  static void Read(const LinkQuery& query, const char* name, T& value) {
    auto given = query.find(name);
    if (given == query.end()) return;
    std::string error;
    if (!FromJson(Written(Decode(given->second), value), value, &error)) {
      value = T{};
      LogFailure(name, boost::core::demangle(typeid(T).name()), error);
    }
  }
  static std::string Decode(const std::string& value);
  static void LogFailure(const char* name, const std::string& kind, const std::string& error);

  template <class T> static Json Written(const std::string& text, const T&) { return text; }
  template <class T> static Json Written(const std::string& text, const std::vector<T>&) {      // 1;2;3
    JsonList list;
    for (std::string& part : Split(text, ';')) list.push_back(std::move(part));
    return list;
  }
};
