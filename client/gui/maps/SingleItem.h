// An entry in a list of places: name, icon, level, and marks for selected and locked entries.
//
//     item.SetName("Village");
//     item.SetBtnClickEvent(function(item, index, group) ... end)       -- in scripts
#pragma once

#include "client/gui/kit/CSGUIWidgetBase.h"
#include "client/ui/controls/ImageEx.h"

namespace client {

class SingleItem : public CSGUIWidgetBase {
public:
    using OnBtnClickDelegate = Delegate<void(SingleItem* item, int groupIndex, int groupID)>;

    Ref<Graphic> nameTxt, LvTxt;  // plain texts or text meshes
    Ref<ImageEx> icon;
    Ref<SceneObject> checkObj, lockObj;
    OnBtnClickDelegate _OnBtnClickDelegate;
    int groupIndex = 0, groupID = 0;
    int mapPosX = 0, mapPosY = 0;

    // Return the number in the object's name, "12" or "item_12", or 0 for other names.
    int GetIdentity();
    int GetIdentitySplit();

    void SetBtnClickEvent(const OnBtnClickDelegate& callback) { _OnBtnClickDelegate = callback; }
    virtual void OnBtnClick();
    void SetGroupIndex(int index) { groupIndex = index; }
    void SetGroupID(int id) { groupID = id; }
    void SetMapPos(int x, int y) {
        mapPosX = x;
        mapPosY = y;
    }

    // Sets the shown text. The object keeps its own name, which contains the item's number.
    void SetName(std::string name) override { Write(nameTxt, name); }
    void SetLv(const std::string& level) { Write(LvTxt, level); }
    void SetLvActive(bool active) { Show(LvTxt, active); }
    void EnabelCheckObj(bool active) { Show(checkObj, active); }
    void EnabelLockObj(bool active) { Show(lockObj, active); }
    void SetIcon(const std::string& iconName);
    void SetIconGray(bool gray);

    BOOST_DESCRIBE_CLASS(SingleItem, (CSGUIWidgetBase),
                         (nameTxt, LvTxt, icon, checkObj, lockObj, groupIndex, groupID, mapPosX, mapPosY,
                          _OnBtnClickDelegate, GetIdentity, GetIdentitySplit, SetBtnClickEvent, OnBtnClick,
                          SetGroupIndex, SetGroupID, SetMapPos, SetName, SetLv, SetLvActive, EnabelCheckObj,
                          EnabelLockObj, SetIcon, SetIconGray),
                         (), ())

    // Set a text, and show or hide an object. Null references are ignored.
    static void Write(const Ref<Graphic>& text, const std::string& words);
    static void Show(const Ref<SceneObject>& object, bool shown);
    static void Show(const Ref<Graphic>& graphic, bool shown);

private:
    int identity = 0;
};

// An entry in the list of all maps. An arrow can bounce over it.
class UIWorldMapItem : public SingleItem {
public:
    Ref<Graphic> lockTxt;
    Ref<SceneObject> spliterObj, arrowObj;
    float arrowValue = 0.1f, arrowTime = 0.2f;  // height and duration of the bounce

    void UpdateView(const std::string& s_name, const std::string& s_lock);
    void ShowArrowObj(bool isShow);

    BOOST_DESCRIBE_CLASS(UIWorldMapItem, (SingleItem),
                         (lockTxt, spliterObj, arrowObj, arrowValue, arrowTime, UpdateView, ShowArrowObj), (), ())

private:
    std::optional<Vec3> arrowPlace_;
};

}  // namespace client
