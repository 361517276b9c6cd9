#include "client/figures/windows/EntityBuffList.h"

#include "client/gui/display/CSGUIImage.h"
#include "client/tables/BuffEffectTables.h"
#include "engine/core/Attempt.h"
#include "engine/text/Format.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/text/AnyText.h"

namespace client {

// Calls the window's callback. An exception in it is logged and doesn't affect the list.
void EntityBuffList::CallBack(int first, int second, int third) {
    const auto callback = m_buffClick;
    Attempt("a listener to a list of buffs", [&] { callback(first, second, third); });
}

// ---- the content of rows

std::string EntityBuffList::IconOf(const buffconfig& config) const {
    return Buff_IconPath + std::to_string(config.icon);
}
void EntityBuffList::ShowIcon(Transform* place, const std::string& icon) const {
    if (place) place->sceneObject().GetOrAddComponent<CSGUIImage>().SetIcon(icon);
}
void EntityBuffList::Write(const Transform* place, const std::string& text) {
    if (AnyText* words = place ? place->GetComponent<AnyText>() : nullptr) words->SetText(text);
}

EntityBuffList::Description EntityBuffList::Describe(const otherPlayerbufferStruct& buff, const buffconfig& config,
                                                     std::string& text) {
    if (buff.layer == 0) return Description::None;
    if (buff.level == 0 || buff.level > config.descParam.size()) return Description::NoLevel;
    const auto& layers = config.descParam[size_t(buff.level - 1)];
    if (buff.layer > layers.size()) return Description::NoLayer;
    std::vector<FormatArgument> arguments;
    for (float value : layers[size_t(buff.layer - 1)]) arguments.emplace_back(value);
    text = FormatText(config.desc, std::span<const FormatArgument>(arguments));
    return Description::Text;
}

void ActiverBuffMinList::Fill(Row& row, const buffconfig& config) {
    row.object->transform().SetLocalPosition({});
    ShowIcon(&row.object->transform(), IconOf(config));
    if (Button* button = row.object->GetComponent<Button>())
        button->onClick.Add([self = Ref<ActiverBuffMinList>(this)] {
            if (self) self->CallBack();
        });
}

}  // namespace client
