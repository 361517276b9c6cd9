#include "client/gui/maps/UIAreaMapItem.h"

#include "client/gui/maps/ScriptFields.h"

namespace client {

void UIAreaMapItem::SetItemData(const ScriptTable& t) {
    const ScriptFields data(t);
    data.Read("pos", pos);
    data.Read("name_show", name_show);
    data.Read("is_special", is_special);
    for (auto [key, text] : {std::pair("name_color", &name_color), {"_name", &_name}, {"_lv", &_lv}})
        data.Read(key, *text);
    for (auto [key, number] : {std::pair("_item_type", &_item_type),
                               {"_icon_type", &_icon_type},
                               {"_task_type", &_task_type},
                               {"_transfer_type", &_transfer_type},
                               {"_transfer_id", &_transfer_id},
                               {"_area_id", &_area_id},
                               {"mapId", &mapId}})
        data.Read(key, *number);
}

void UIAreaMapItem::OnFlyBtnClick() {
    const FlyDelegate callback = _OnFlyBtnClickDelegate;
    callback(mapPosX, mapPosY);
}

void UIAreaMapItem::InitView() {
    SetName(name_color.empty() ? _name : name_color);
    SetLvActive(!_lv.empty());
    SetLv(_lv);
}

void UIAreaMapItem::UpdateIcon(Sprite* sp) {
    if (!sp) return;
    const float light = _item_type == 1 && _icon_type == 1 ? 0.5f : 1;  // dimmed while there is nothing to do there
    if (icon) {
        icon->SetOverrideSprite(sp);
        icon->SetNativeSize();
        icon->SetColor({light, light, light, 1});
    }
    if (UIImage* sign = signRectTrans ? signRectTrans->GetComponent<UIImage>() : nullptr) {
        sign->SetSprite(sp);
        sign->SetNativeSize();
        sign->transform().SetLocalScale(Vec3::one);
        sign->SetColor({light, light, light, 1});
    }
}

}  // namespace client
