#include "client/script/ColorSettings.h"

#include "client/script/PlinthConfigLookup.h"
#include "engine/core/Log.h"
#include "engine/text/ColorText.h"

namespace client {

const ColorSettings::ColorAlias* ColorSettings::GetColorAliasFromLua(const std::string& name) {
    if (auto known = mColorAlias.find(name); known != mColorAlias.end()) return &known->second;
    std::string code =
        PlinthConfigLookup::GetConfig(int(PlinthConfigLookup::DataType::colorAliasLookup), name).value_or("");
    std::optional<Color> color = ParseColor(code);
    return color ? &(mColorAlias[name] = {code, *color}) : nullptr;
}

std::optional<std::string> ColorSettings::GetColorCode(const std::string& name, bool outDefaultColor) {
    if (name.starts_with('#')) return name;
    if (const ColorAlias* alias = GetColorAliasFromLua(name)) return alias->color_code;
    return outDefaultColor ? std::optional<std::string>("#ffffffff") : std::nullopt;
}

Color ColorSettings::GetColor(const std::string& name) {
    if (const ColorAlias* alias = GetColorAliasFromLua(name)) return alias->color;
    LogError("unable to find ColorAlias {}", name);
    return Color::white;
}

}  // namespace client
