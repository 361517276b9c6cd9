// A place on the area map: its entry in the list beside the map, and its marker on the map.
//
//     item:SetItemData({pos = Vector2(12, 40), _name = "Smith", _item_type = 1, name_show = true})
//     map:AddMapItem(item:sceneObject())
#pragma once

#include "client/gui/maps/SingleItem.h"
#include "engine/ui/controls/Button.h"

namespace client {

class UIAreaMapItem : public SingleItem {
public:
    using FlyDelegate = Delegate<void(int x, int y)>;

    int mapId = 0;
    int _item_type = 0;  // kind of place; also selects the marker's sprite
    int _icon_type = 0, _task_type = 0;
    std::string _name, _lv, name_color;
    int _transfer_type = 0, _transfer_id = 0;  // _transfer_type 3: a teleport with the id _transfer_id
    Vec2 pos;                                  // position on the ground
    int _area_id = 0;
    bool name_show = false, is_special = false;
    Ref<Button> flyKicks, PointKicks;
    FlyDelegate _OnFlyBtnClickDelegate;

    // Reads the fields of the place from a script table. Throws if a value has the wrong type; fields that were read
    // before keep their new values.
    void SetItemData(const ScriptTable& t);
    Vec2 MapPos() const { return pos; }
    const Ref<RectTransform>& SignRectTrans() const { return signRectTrans; }
    void SetSign(RectTransform& sign) { signRectTrans = &sign; }

    void InitView();
    void UpdateIcon(Sprite* sp);
    void SetFlyBtnClickEvent(const FlyDelegate& callback) { _OnFlyBtnClickDelegate = callback; }
    virtual void OnFlyBtnClick();

    BOOST_DESCRIBE_CLASS(UIAreaMapItem, (SingleItem),
                         (mapId, _item_type, _icon_type, _task_type, _name, _lv, name_color, _transfer_type,
                          _transfer_id, pos, _area_id, name_show, is_special, flyKicks, PointKicks,
                          _OnFlyBtnClickDelegate, SetItemData, SetFlyBtnClickEvent, OnFlyBtnClick),
                         (), ())

private:
    Ref<RectTransform> signRectTrans;
};

}  // namespace client
