#include "client/figures/windows/BuffItemShowList.h"

#include "client/frame/config/CSTRING.h"
#include "client/tables/BuffEffectTables.h"
#include "client/tables/Language.h"
#include "engine/core/Log.h"
#include "engine/math/Numbers.h"
#include "engine/text/Format.h"
#include "engine/ui/RectTransform.h"

namespace client {

std::string BuffItemShowList::TimeText(float remaining) {
    if (remaining < 0) return CSTRING::GET_CN(BuiltInText::BuffWithoutEnd);
    const int time = ToInt(remaining);
    return fmt::format("{:02}:{:02}:{:02}", time / 3600, time % 3600 / 60, time % 60);
}

void BuffItemShowList::Fill(Row& row, const buffconfig& config) {
    const Transform& place = row.object->transform();
    const otherPlayerbufferStruct& buff = *row.buff;
    ShowIcon(place.Find("BuffIcon"), IconOf(config));
    Write(place.Find("BuffName"), config.name);
    Write(place.Find("BuffLevel"), FormatText(Language::Get("buff_layer_count_fmt").value_or("{0}"), buff.layer));
    Write(place.Find("BuffTime"), TimeText(buff.GetRemainTime()));

    std::string text;
    switch (Describe(buff, config, text)) {
        case Description::None:
            return;
        case Description::NoLevel:
            text = "buff level desc missing";
            LogError("BUFF descParam[level] where level ={} {} BUFF id={}", buff.level - 1,
                     CSTRING::GET_CN(BuiltInText::BuffTextMissing), buff.id);
            break;
        case Description::NoLayer:
            text = "buff layer desc missing";
            LogError("BUFF descParam[level][layer] where layer={} {} BUFF id={}", buff.layer,
                     CSTRING::GET_CN(BuiltInText::BuffTextMissing), buff.id);
            break;
        case Description::Text:
            break;
    }
    Write(place.Find("BuffDec"), text);
}

void BuffItemShowList::RowsChanged(int by) {
    constexpr float rowHeight = 100;
    if (RectTransform* grid = RectTransform::From(m_GridRoot.get()))
        grid->SetSizeDelta(grid->sizeDelta() + Vec2{0, float(by) * rowHeight});
}

void BuffItemShowList::Update() {
    for (auto& [handle, row] : rows_)
        if (row.object) Write(row.object->transform().Find("BuffTime"), TimeText(row.buff->GetRemainTime()));
    if (rowCount() == 0) CallBack();
}

}  // namespace client
