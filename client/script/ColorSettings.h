// Looks up colours by the names that the scripts' configuration defines. Results are cached for the whole run.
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
        std::string color_code;  // as the configuration writes it, such as "#ff8800ff"
        Color color;
    };

    // Returns the code of a colour. A name that begins with "#" is returned as it is. For an unknown name, returns
    // white or empty, depending on `outDefaultColor`.
    std::optional<std::string> GetColorCode(const std::string& name, bool outDefaultColor);
    // Returns the colour with this name. For an unknown name, logs a warning and returns white.
    Color GetColor(const std::string& name);

private:
    const ColorAlias* GetColorAliasFromLua(const std::string& name);
    std::map<std::string, ColorAlias> mColorAlias;
};

}  // namespace client
