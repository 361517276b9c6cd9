#include "client/gui/maps/SingleItem.h"

#include "engine/text/Text.h"
#include "engine/tween/Tween.h"
#include "engine/ui/text/AnyText.h"

namespace client {

void SingleItem::Write(const Ref<Graphic>& text, const std::string& words) {
    if (auto* any = dynamic_cast<AnyText*>(text.get())) any->SetText(words);
}
void SingleItem::Show(const Ref<SceneObject>& object, bool shown) {
    if (object) object->SetActive(shown);
}
void SingleItem::Show(const Ref<Graphic>& graphic, bool shown) {
    if (graphic) graphic->sceneObject().SetActive(shown);
}

void SingleItem::OnBtnClick() {
    const OnBtnClickDelegate callback = _OnBtnClickDelegate;
    callback(this, groupIndex, groupID);
}

int SingleItem::GetIdentity() {
    if (identity == 0) identity = ParseNumber<int>(name()).value_or(0);
    return identity;
}
int SingleItem::GetIdentitySplit() {
    const size_t line = name().find('_');
    if (identity == 0 && line != std::string::npos && name().find('_', line + 1) == std::string::npos)
        identity = ParseNumber<int>(std::string_view(name()).substr(line + 1)).value_or(0);
    return identity;
}

void SingleItem::SetIcon(const std::string& iconName) {
    if (icon && !iconName.empty()) spriteLoader().LoadIconAsset(*icon, iconName, {.syncLoad = true});
}
void SingleItem::SetIconGray(bool gray) {
    if (icon) icon->SetGray(gray);
}

// ---- UIWorldMapItem

void UIWorldMapItem::UpdateView(const std::string& s_name, const std::string& s_lock) {
    SetName(s_name);
    EnabelLockObj(false);
    Write(lockTxt, s_lock);
    if (!s_lock.empty()) return;
    Show(spliterObj, false);
    if (nameTxt) nameTxt->rectTransform().SetAnchoredPosition({});
}

void UIWorldMapItem::ShowArrowObj(bool isShow) {
    if (!arrowObj) return;
    Transform& arrow = arrowObj->transform();
    if (!arrowPlace_) arrowPlace_ = arrow.localPosition();
    Tweens::KillAll({.target = &arrow});  // two tweens at once would move the arrow away
    arrow.SetLocalPosition(*arrowPlace_);
    arrowObj->SetActive(isShow);
    Tweens::MoveLocalAxis(arrow, 1, arrowValue, arrowTime).SetRelative().SetLoops(-1, LoopType::Yoyo);
}

}  // namespace client
