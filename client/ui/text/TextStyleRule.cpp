#include "client/ui/text/TextStyleRule.h"

#include "client/assets/loaders/AssetLoader.h"
#include "engine/core/Log.h"
#include "engine/text/ColorText.h"

namespace client {

void TextStyleRule::OnValueChanged() {
    openString = fmt::format("<color={}>", ColorText(color));
    closeString = "</color>";
    if (size == 0) return;
    openString += fmt::format("<size={}>", size);
    closeString = "</size>" + closeString;
}

void TextStyleRuleGroupSetting::AddRule(const Strong<TextStyleRule>& rule) {
    if (!rule) return;
    if (rule->openString.empty()) rule->OnValueChanged();
    rules.Add(rule->tag, rule);
    if (rule->tag == "number") numberRule = rule;
    if (rule->tag == "bracket") bracketRule = rule;
}

const TextStyleRule* TextStyleRuleGroupSetting::Find(const std::string& tag) const {
    const Strong<TextStyleRule>* found = rules.Find(tag);
    return found ? found->get() : nullptr;
}

std::vector<std::string> TextStyleRuleGroupSetting::descKeys() const {
    std::vector<std::string> keys;
    for (const auto& [tag, rule] : rules) keys.push_back(tag);
    return keys;
}
std::vector<std::string> TextStyleRuleGroupSetting::desc() const {
    std::vector<std::string> texts;
    for (const auto& [tag, rule] : rules)
        texts.push_back(rule->desc.empty() ? tag : fmt::format("{}({})", rule->desc, rule->name()));
    return texts;
}

void TextStyleRuleGroupGlobalSetting::Install() {
    singleton = this;
    ClearSetting();
    for (const std::string& bundle : assetBundleNames)
        AssetLoader::LoadAssetList<TextStyleRule>(
            bundle, [bundle, self = Strong(this)](const auto& rules, const auto& ref) {
                auto group = std::make_shared<TextStyleRuleGroupSetting>();
                group->assetBundleName = bundle;
                group->assetRef = ref;
                for (TextStyleRule* rule : rules) try {
                        group->AddRule(rule);
                    } catch (const DuplicateKey& e) {  // the first rule for a tag is kept
                        LogException(e, bundle);
                    }
                self->globalSettings[std::filesystem::path(bundle).stem().string()] = group;
            });
}

std::shared_ptr<const TextStyleRuleGroupSetting> TextStyleRuleGroupGlobalSetting::GetSetting(const std::string& key) {
    const auto* found = singleton ? singleton->globalSettings.Find(key) : nullptr;
    return found ? *found : nullptr;
}
std::vector<std::string> TextStyleRuleGroupGlobalSetting::Keys() const {
    std::vector<std::string> keys;
    for (const auto& [key, group] : globalSettings) keys.push_back(key);
    return keys;
}

}  // namespace client
