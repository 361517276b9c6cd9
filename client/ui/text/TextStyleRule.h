// Looks that texts name: a colour, a size, and what tags they come to. Each bundle of rules makes a group.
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
    bool isGlobal = false;  // holds up to the next one that does
    int size = 0;           // 0: as large as the text
    Color color = Color::white;
    std::string openString, closeString;  // made by OnValueChanged where nobody has

    void OnValueChanged();

    BOOST_DESCRIBE_CLASS(TextStyleRule, (Asset), (tag, desc, isGlobal, size, color, openString, closeString), (), ())
};

class TextStyleRuleGroupSetting {
public:
    std::string assetBundleName;
    AssetRefPtr assetRef;                                  // stays open as long as the group
    OrderedMap<std::string, Strong<TextStyleRule>> rules;  // by tag
    Strong<TextStyleRule> numberRule, bracketRule;         // for numbers, and for what stands in brackets

    // Throws DuplicateKey for a tag that is there.
    void AddRule(const Strong<TextStyleRule>& rule);
    const TextStyleRule* Find(const std::string& tag) const;
    std::vector<std::string> descKeys() const;  // the tags
    std::vector<std::string> desc() const;      // the same for people
};

class TextStyleRuleGroupGlobalSetting : public Asset {
public:
    std::vector<std::string> assetBundleNames;  // whose rules make the groups
    OrderedMap<std::string, std::shared_ptr<TextStyleRuleGroupSetting>> globalSettings;

    static inline Strong<TextStyleRuleGroupGlobalSetting> singleton;
    // Makes it the game's, and loads its groups: "ui/styles/default_pak.ab" becomes "default_pak".
    void Install();
    // None without such a group, or before there are any.
    static std::shared_ptr<const TextStyleRuleGroupSetting> GetSetting(const std::string& key);
    void AddSetting(const std::string& key, std::shared_ptr<TextStyleRuleGroupSetting> setting) {
        globalSettings.Add(key, std::move(setting));
    }
    void ClearSetting() { globalSettings.Clear(); }
    std::vector<std::string> Keys() const;

    BOOST_DESCRIBE_CLASS(TextStyleRuleGroupGlobalSetting, (Asset), (assetBundleNames), (), ())
};

}  // namespace client
