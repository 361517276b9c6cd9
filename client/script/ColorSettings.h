// Colours by the names that the scripts' configuration gives them. A name once found stays as it was.
//
//     std::optional<std::string> code = ColorSettings::Instance().GetColorCode("quality_4", true);     // "#ff8800ff"
#pragma once

#include "client/frame/base/Singleton.h"
#include "engine/math/Color.h"

namespace client {

class ColorSettings : public Singleton<ColorSettings> {
public:
    static constexpr const char* cColorFMT = "<color={0}>{1}</color>";
    struct ColorAlias {
        std::string color_code;  // as the configuration writes it
        Color color;
    };

    // What begins with "#" is a code already. For an unknown name white or none.
    std::optional<std::string> GetColorCode(const std::string& name, bool outDefaultColor);
    // White, and a log line, for an unknown name.
    Color GetColor(const std::string& name);

private:
    const ColorAlias* GetColorAliasFromLua(const std::string& name);
    std::map<std::string, ColorAlias> mColorAlias;
};

}  // namespace client
