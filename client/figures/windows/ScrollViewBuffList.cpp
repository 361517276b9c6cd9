#include "client/figures/windows/ScrollViewBuffList.h"

#include "client/frame/config/CSTRING.h"
#include "client/gui/display/CSGUIImage.h"
#include "client/tables/BuffEffectTables.h"
#include "client/tables/Language.h"
#include "engine/core/Log.h"
#include "engine/math/Numbers.h"
#include "engine/text/Format.h"
#include "engine/ui/text/AnyText.h"

namespace client {

namespace {
void WriteText(const Ref<Graphic>& text, const std::string& words) {
    if (auto* any = dynamic_cast<AnyText*>(text.get())) any->SetText(words);
}
template <class... A>
std::string Phrase(const char* key, A... values) {
    return FormatText(Language::Get(key).value_or(""), values...);
}
}  // namespace

void ScrollViewBuffItem::SetIteamTime(float remaining) {
    if (remaining < 0) return WriteText(timeTxt, CSTRING::GET_CN(BuiltInText::BuffWithoutEnd));
    const int time = ToInt(remaining), days = time / 86400, hours = time % 86400 / 3600, minutes = time % 3600 / 60,
              seconds = time % 60;
    WriteText(timeTxt, days > 0      ? Phrase("ScrollViewBuffItem_1", days, hours)
                       : hours > 0   ? Phrase("ScrollViewBuffItem_2", hours, minutes, seconds)
                       : minutes > 0 ? Phrase("ScrollViewBuffItem_3", minutes, seconds)
                                     : Phrase("ScrollViewBuffItem_4", seconds));
}
void ScrollViewBuffItem::Update() {
    if (playerbufferStruct && playerbufferStruct->buffStatus != 1) SetIteamTime(playerbufferStruct->GetRemainTime());
}

void ScrollViewBuffList::Fill(Row& row, const buffconfig& config) {
    ScrollViewBuffItem* item = row.object->GetComponent<ScrollViewBuffItem>();
    if (!item) return;
    const otherPlayerbufferStruct& buff = *row.buff;
    if (item->guiImage) item->guiImage->SetIcon(IconOf(config));
    WriteText(item->nameTxt, config.name);
    item->Show(row.buff);
    item->SetIteamTime(buff.GetRemainTime());

    std::string text;
    const Description found = Describe(buff, config, text);
    if (found == Description::NoLevel)
        LogError("BUFF DataLevel={}{}BUFF ID={}", buff.level - 1, CSTRING::GET_CN(BuiltInText::BuffTextMissing),
                 buff.id);
    if (found == Description::NoLayer)
        LogError("BUFF Datalayer={}{}BUFF ID={}", buff.layer, CSTRING::GET_CN(BuiltInText::BuffTextMissing), buff.id);
    if (found != Description::None) WriteText(item->desTxt, found == Description::Text ? text : "error");
    if (found == Description::NoLayer || !item->guiStatusImg) return;
    item->guiStatusImg->sceneObject().SetActive(config.freeze_group == 1);
    if (config.freeze_group == 1)
        item->guiStatusImg->SetIcon(buff.buffStatus != 0 ? Buff_Pause_IconPath : Buff_Star_IconPath);
}

void ScrollViewBuffList::Update() {
    if (!m_ScrollViewRect) return;
    constexpr Vec3 outOfSight{0, 10000, 0};
    const bool isShown = m_BgObj && m_BgObj->activeInHierarchy();
    m_ScrollViewRect->SetAnchoredPosition3D(isShown ? RectTransform::Of(*m_BgObj).anchoredPosition3D() : outOfSight);
    const RectTransform* grid = RectTransform::From(m_GridRoot.get());
    if (framesToFit_ <= 0 || !grid) return;
    --framesToFit_;
    const float height = std::min(grid->size().y + float(TopPadding), float(MaxHeight));
    m_ScrollViewRect->SetSizeDelta({m_ScrollViewRect->sizeDelta().x, height});
}

}  // namespace client
