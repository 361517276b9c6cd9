// The colours of texts in the interface, listed by their use: titles, body text, item qualities and so on.
#pragma once

#include "client/Common.h"

namespace client {

enum class eColorSet {
    自定义,
    大标题蓝色,
    小标题蓝色,
    白色,
    绿品质,
    绿文本,
    紫品质,
    灰文本,
    蓝品质,
    蓝文本,
    红品质,
    红文本,
    橙品质,
    橙文本,
    粉品质,
    黄文本,
    正文白,
    正文米黄,
    正文浅蓝,
    弹框标题字,
    页签选中,
    Max
};

class StyledCommon {
public:
    struct MyStruct {
        std::string name;
        int fontSize = 0;
        eColorSet m_ColorSet = eColorSet::自定义;
        std::string fontPath, m_Value;
        int GetGUID() const { return int(std::hash<std::string>()(name)); }
    };

    static constexpr std::array<const char*, 22> myDefalutColors = {
        "#FFFFFF", "#b3c5df", "#6e7ea3", "#eae6de", "#5ee55e", "#7af46e", "#e187ff", "#c5beb5",
        "#3da7d3", "#54c0f2", "#fb4a4a", "#fb614a", "#ff9351", "#f5b470", "#ff6182", "#e8af8e",
        "#c5beb5", "#c8af8e", "#808699", "#b3c5df", "#fff8a9", "#000000"};
    // The colours in use: a copy of `myDefalutColors` that can be changed.
    static inline std::vector<std::string> defalutColors;
    static void SetFieldValue() {
        if (defalutColors.empty()) defalutColors.assign(myDefalutColors.begin(), myDefalutColors.end());
    }
};

}  // namespace client
