// An entry in a list of places: name, icon, level, and marks for chosen and closed.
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

    Ref<Graphic> nameTxt, LvTxt;  // texts
    Ref<ImageEx> icon;
    Ref<SceneObject> checkObj, lockObj;
    OnBtnClickDelegate _OnBtnClickDelegate;
    int groupIndex = 0, groupID = 0;
    int mapPosX = 0, mapPosY = 0;

    // The number that its object is named by, "12" or "item_12"; 0 for other names.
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

    // What it shows; its object is named by its number.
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

    // None is passed over.
    static void Write(const Ref<Graphic>& text, const std::string& words);
    static void Show(const Ref<SceneObject>& object, bool shown);
    static void Show(const Ref<Graphic>& graphic, bool shown);

private:
    int identity = 0;
};

// A map in the list of all maps. An arrow hops over the one that is meant.
class UIWorldMapItem : public SingleItem {
public:
    Ref<Graphic> lockTxt;
    Ref<SceneObject> spliterObj, arrowObj;
    float arrowValue = 0.1f, arrowTime = 0.2f;  // how high and how long

    void UpdateView(const std::string& s_name, const std::string& s_lock);
    void ShowArrowObj(bool isShow);

    BOOST_DESCRIBE_CLASS(UIWorldMapItem, (SingleItem),
                         (lockTxt, spliterObj, arrowObj, arrowValue, arrowTime, UpdateView, ShowArrowObj), (), ())

private:
    std::optional<Vec3> arrowPlace_;
};

}  // namespace client
