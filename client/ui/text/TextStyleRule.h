// Named text styles: a colour, a size and the tags that produce them. The rules of one bundle form a group.
//
//     const TextStyleRuleGroupSetting* group = TextStyleRuleGroupGlobalSetting::GetSetting("default_pak");
//     const TextStyleRule* title = group->Find("t1");
#pragma once

#include "client/assets/bundles/AssetRef.h"
#include "engine/core/Asset.h"
#include "engine/core/OrderedMap.h"
#include "engine/math/Color.h"

namespace client {

class TextStyleRule : public Asset {
public:
    std::string tag, desc;
    bool isGlobal = false;  // true: the style applies until the next tag of a global rule
    int size = 0;           // 0: keeps the text's size
    Color color = Color::white;
    std::string openString, closeString;  // tags around the styled text; if empty, made by OnValueChanged

    void OnValueChanged();

    BOOST_DESCRIBE_CLASS(TextStyleRule, (Asset), (tag, desc, isGlobal, size, color, openString, closeString), (), ())
};

class TextStyleRuleGroupSetting {
public:
    std::string assetBundleName;
    AssetRefPtr assetRef;                                  // keeps the bundle loaded as long as the group exists
    OrderedMap<std::string, Strong<TextStyleRule>> rules;  // by tag
    Strong<TextStyleRule> numberRule, bracketRule;         // for numbers, and for text in brackets

    // Adds a rule. Throws DuplicateKey if there already is one for the same tag.
    void AddRule(const Strong<TextStyleRule>& rule);
    const TextStyleRule* Find(const std::string& tag) const;
    std::vector<std::string> descKeys() const;  // the tags of all rules
    std::vector<std::string> desc() const;      // the tags with their descriptions
};

class TextStyleRuleGroupGlobalSetting : public Asset {
public:
    std::vector<std::string> assetBundleNames;  // each bundle's rules form a group
    OrderedMap<std::string, std::shared_ptr<TextStyleRuleGroupSetting>> globalSettings;

    static inline Strong<TextStyleRuleGroupGlobalSetting> singleton;
    // Makes this the current setting and loads its groups. "ui/styles/default_pak.ab" becomes the group "default_pak".
    void Install();
    // Returns a group of the current setting, or null if there is no such group or no current setting.
    static std::shared_ptr<const TextStyleRuleGroupSetting> GetSetting(const std::string& key);
    void AddSetting(const std::string& key, std::shared_ptr<TextStyleRuleGroupSetting> setting) {
        globalSettings.Add(key, std::move(setting));
    }
    void ClearSetting() { globalSettings.Clear(); }
    std::vector<std::string> Keys() const;

    BOOST_DESCRIBE_CLASS(TextStyleRuleGroupGlobalSetting, (Asset), (assetBundleNames), (), ())
};

}  // namespace client
