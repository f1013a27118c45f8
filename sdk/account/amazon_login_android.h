/*
 * Passes the login calls on to static Java methods by name. Method names and argument lists are
 * not checked when this is compiled, so both sides have to be changed together.
 * JavaCalls::instance must exist before the first call, InitWrapper included.
 */
#pragma once
#include "sdk/account/login_plugins.h"
#include "sdk/native/java_calls.h"

/// Calls the plugin's Java class.
class AmazonLoginAndroid : public AmazonLoginPlugin {
 public:
  // Looked up at run time, so the Java class has to keep this name when an Android build is
  // shrunk.
  static constexpr const char* ANDROID_NATIVE_BRIDGE_CLASS = "com.pelmora.amazon.AmazonLoginWrapper";

  void InitWrapper(const std::string& listener) override {
    JavaCalls& java = *JavaCalls::instance;
    Call("initWrapper", {java.ApplicationContext(java.CurrentActivity()), listener});
  }
  void SetLoginCallbackNames(const std::string& success, const std::string& cancel, const std::string& error) override {
    Call("setLoginCallbackNames", {success, cancel, error});
  }
  void SetLogoutCallbackNames(const std::string& success, const std::string& error) override { Call("setLogoutCallbackNames", {success, error}); }
  void Login() override { Call("login"); }
  void Logout() override { Call("logout"); }

 private:
  static void Call(const char* method, const NativeValues& arguments = {}) {
    JavaCalls::instance->CallStatic(ANDROID_NATIVE_BRIDGE_CLASS, method, arguments);
  }
};
