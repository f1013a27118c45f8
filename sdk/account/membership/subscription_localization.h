#pragma once
#include <map>
#include <string>
#include <vector>
#include "engine/scene/component.h"
#include "sdk/account/membership/subscription_data.h"

/// The texts that ship with the game, in resources/SubscriptionLocalizationSettings.json.
struct SubscriptionLocalizationSettings {
  Translations default_translations;
  static const SubscriptionLocalizationSettings& Instance();
};
BOOST_DESCRIBE_STRUCT(SubscriptionLocalizationSettings, (), (default_translations))

/// The texts of the membership screens by their keys (the members of `Translations`), with links and signs put in. What the
/// membership's configuration leaves out, or has in letters that no font here has, is taken from the game's own.
class SubscriptionLocalizationManager {
 public:
  static SubscriptionLocalizationManager& Instance();

  void SetUIBindings(const Translations& translations);
  /// "" for what is no key.
  std::string GetUIValue(const std::string& key) const;
  static std::vector<std::string> GetUIBindingKeys();

  /// The same without links and signs.
  Translations current_translations;

  // Placeholders within texts:
  static constexpr const char *KEYWORD_PRIVACY_POLICY = "**privacy_policy**", *KEYWORD_TERMS = "**terms_of_use**";

 private:
  SubscriptionLocalizationManager() { SetUIBindings(SubscriptionLocalizationSettings::Instance().default_translations); }
  std::string PostProcessBindingValue(const std::string& key, const std::string& value) const;

  std::map<std::string, std::string> element_bindings;
};

/// A text from outside for a place that reads tags: shown letter by letter.
std::string WithoutTags(const std::string& text);

BOOST_DEFINE_ENUM_CLASS(SubscriptionUIBindingObjectType, Text, TextColor, ImageColor)

struct SubscriptionUIBindingData {
  SubscriptionUIBindingObjectType object_type = SubscriptionUIBindingObjectType::Text;
  std::string binding;                           // the key
};
BOOST_DESCRIBE_STRUCT(SubscriptionUIBindingData, (), (object_type, binding))

/// Gives an element of the membership screens its text, or a colour, when it is created.
class SubscriptionUIBinding : public Component {
 public:
  void Created() override;

 private:
  std::vector<SubscriptionUIBindingData> bindings;

  BOOST_DESCRIBE_CLASS(SubscriptionUIBinding, (Component), (), (), (bindings))
};
