/*
 * Turns the membership texts from the configuration into what its screens show. `SetUIBindings`
 * fills gaps from the game's own defaults, stores the plain texts in `current_translations` and
 * then the decorated ones in `element_bindings`. `SubscriptionUIBinding` looks its keys up there
 * once, in `Created`, and uses each value as a text or as a colour. Translations therefore have to
 * be set before the elements that should show them are created.
 */
#include "sdk/account/membership/subscription_localization.h"
#include "engine/base/text.h"
#include "engine/data/table.h"
#include "engine/scene/authored.h"
#include "engine/ui/ui_image.h"
#include "engine/ui/ui_text.h"

namespace {

constexpr const char* TEMPLATE_PRIVACY_POLICY = "<link=\"privacy_policy\"><b>{0}</b></link>";
constexpr const char* TEMPLATE_TERMS = "<link=\"terms\"><b>{0}</b></link>";
// Here both words lead to the same page.
constexpr const char* TEMPLATE_ACCEPT = "<color=#00c2ffff><link=\"privacy_policy\">{0}</link></color>";
constexpr const char* TEMPLATE_SIGN_OUT = "{0}  <sprite index=0 tint=1>";
constexpr const char* TEMPLATE_DELETE_POP_UP_HEADER = "<sprite index=3 tint=1> {0}";
constexpr const char* TEMPLATE_USER_SETTINGS_POP_UP_HEADER = "<sprite index=5 tint=1> {0}";

std::string Around(const char* pattern, const std::string& text) { return Replace(pattern, "{0}", text); }

/// "\n" and the like, as they are typed into tables. An unknown one stays as it is.
std::string Unescaped(const std::string& text) {
  std::string result;
  for (size_t i = 0; i < text.size(); ++i) {
    constexpr std::string_view SIGNS = "ntr\\\"'", MEANINGS = "\n\t\r\\\"'";
    // SIGNS and MEANINGS run in parallel, so the place of a sign in the one is the place of its
    // character in the other. A backslash at the very end has nothing after it and is kept like an
    // unknown one.
    size_t sign = text[i] == '\\' && i + 1 < text.size() ? SIGNS.find(text[i + 1]) : SIGNS.npos;
    if (sign == SIGNS.npos) {
      result += text[i];
    } else {
      result += MEANINGS[sign];
      // Steps over the sign as well. Without this, a doubled backslash before an n would give a
      // line break instead of a backslash and an n.
      ++i;
    }
  }
  return result;
}

/// As web pages write colours: "#f0a", "#ff00aa80" or one of the common names.
std::optional<Color> HtmlColor(const std::string& text) {
  constexpr std::pair<const char*, const char*> NAMES[] = {
      {"red", "#ff0000"}, {"cyan", "#00ffff"}, {"blue", "#0000ff"}, {"darkblue", "#0000a0"}, {"lightblue", "#add8e6"}, {"purple", "#800080"},
      {"yellow", "#ffff00"}, {"lime", "#00ff00"}, {"fuchsia", "#ff00ff"}, {"white", "#ffffff"}, {"silver", "#c0c0c0"}, {"grey", "#808080"},
      {"black", "#000000"}, {"orange", "#ffa500"}, {"brown", "#a52a2a"}, {"maroon", "#800000"}, {"green", "#008000"}, {"olive", "#808000"},
      {"navy", "#000080"}, {"teal", "#008080"}, {"aqua", "#00ffff"}, {"magenta", "#ff00ff"}};
  // Names go first because some have four or five letters: "blue" would otherwise be taken for a
  // short form below and have its letters doubled.
  for (auto& [name, color] : NAMES)
    if (EqualIgnoringCase(text, name)) return ParseColor(color);
  // Four or five characters are the short forms, with one digit for each channel. Each digit is
  // doubled: "#f0a" becomes "#ff00aa", and "#f0a8" becomes "#ff00aa80" only if written in full,
  // since its short form gives "#ff00aa88".
  if (text.size() != 4 && text.size() != 5) return ParseColor(text);
  std::string full = text.substr(0, 1);
  for (char digit : text.substr(1)) full.append(2, digit);
  return ParseColor(full);
}

}  // namespace

const SubscriptionLocalizationSettings& SubscriptionLocalizationSettings::Instance() {
  static const TableAsset<SubscriptionLocalizationSettings> settings("SubscriptionLocalizationSettings");
  return *settings;
}

SubscriptionLocalizationManager& SubscriptionLocalizationManager::Instance() {
  // The constructor already sets the game's defaults, so lookups find texts before a configuration
  // has come.
  static SubscriptionLocalizationManager manager;
  return manager;
}

void SubscriptionLocalizationManager::SetUIBindings(const Translations& translations) {
  JsonObject texts = ToJson(translations).Object();
  const Json defaults = ToJson(SubscriptionLocalizationSettings::Instance().default_translations);
  // Goes by the keys of the defaults. A text that is empty or can't be written by the fonts is
  // replaced as a whole, and the escapes are resolved in either case.
  for (const auto& [key, own] : defaults.Object()) {
    const std::string& given = texts[key].TextHere();
    texts[key] = Unescaped(given.empty() || !Font::CanWrite(given) ? own.TextHere() : given);
  }
  FromJson(texts, current_translations);         // first all: some texts stand within others
  for (const auto& [key, text] : texts) element_bindings[key] = PostProcessBindingValue(key, text.TextHere());
}

std::string SubscriptionLocalizationManager::GetUIValue(const std::string& key) const {
  auto found = element_bindings.find(key);
  return found == element_bindings.end() ? "" : found->second;
}

std::vector<std::string> SubscriptionLocalizationManager::GetUIBindingKeys() {
  std::vector<std::string> keys;
  // An empty `Translations` is enough here, as the keys are its member names and don't depend on
  // loaded texts.
  const Json all = ToJson(Translations());
  for (const auto& [key, value] : all.Object()) keys.push_back(key);
  return keys;
}

std::string SubscriptionLocalizationManager::PostProcessBindingValue(const std::string& key, const std::string& value) const {
  // An empty title or button text stays empty, rather than becoming a lone sprite.
  if (value.empty()) return value;
  // Puts the linked words where the placeholders stand. With "Privacy" as the policy's text,
  // "**privacy_policy**" becomes that word in bold within a link. The words come from
  // `current_translations`, which must be filled before this runs.
  auto withLinks = [&](const char* policy, const char* terms) {
    return Replace(Replace(value, KEYWORD_PRIVACY_POLICY, Around(policy, current_translations.privacy_policy)), KEYWORD_TERMS,
                   Around(terms, current_translations.terms_of_use));
  };
  if (key == "privacy_policy_and_terms") return withLinks(TEMPLATE_PRIVACY_POLICY, TEMPLATE_TERMS);
  if (key == "accept_privacy_policy") return withLinks(TEMPLATE_ACCEPT, TEMPLATE_ACCEPT);
  if (key == "btn_sign_out") return Around(TEMPLATE_SIGN_OUT, value);
  if (key == "delete_account_popup_title") return Around(TEMPLATE_DELETE_POP_UP_HEADER, value);
  if (key == "user_settings_title") return Around(TEMPLATE_USER_SETTINGS_POP_UP_HEADER, value);
  return value;
}

// A joiner without width behind the sign: what follows is no tag then.
std::string WithoutTags(const std::string& text) { return Replace(text, "<", "<\u2060"); }

void SubscriptionUIBinding::Created() {
  for (const SubscriptionUIBindingData& binding : bindings) {
    const std::string value = SubscriptionLocalizationManager::Instance().GetUIValue(binding.binding);
    // Tried for every binding, though a plain text seldom is a colour; the result counts just for
    // the two colour types. A value that can't be read as a colour leaves the element's own colour
    // in place.
    const std::optional<Color> color = HtmlColor(value);
    UiText* text = Find<UiText>();
    UiImage* image = Find<UiImage>();
    switch (binding.object_type) {
      case SubscriptionUIBindingObjectType::Text: if (text) text->SetText(value); break;
      case SubscriptionUIBindingObjectType::TextColor: if (text && color) text->SetColor(*color); break;
      case SubscriptionUIBindingObjectType::ImageColor: if (image && color) image->SetColor(*color); break;
    }
  }
}

REGISTER_COMPONENT(SubscriptionUIBinding)
