// As many copies of a template as there are entries. The script fills each:
//
//     widget:SetChildSimpleListAndWinlua(4, #mails, window)
//     function Window:OnSimpleRefresh(item, number) ... end            -- numbers from 1
//
// Items that are no longer needed are hidden and kept.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"

namespace client {

class CSGUIWindowLua;

class CSGUISimpleList : public Component {
public:
    std::string OnRefreshFun = "OnSimpleRefresh";
    Ref<CSGUIWindowLua> winlua;
    Ref<SceneObject> ItemPrefab;
    Ref<Transform> Context;

    void SetListData(int Count);
    void SetListDataAndWinlua(int Count, CSGUIWindowLua* winlua);
    // By its place from 0, which the script gets as it is.
    void RefreshItem(int index);
    void ClearItemCache();
    void CallLuaFunc(SceneObject* go, int index, const std::string& funcName);
    const std::vector<Ref<SceneObject>>& items() const { return ItemCache; }

    BOOST_DESCRIBE_CLASS(CSGUISimpleList, (Component),
                         (OnRefreshFun, winlua, ItemPrefab, Context, SetListData, SetListDataAndWinlua, RefreshItem,
                          ClearItemCache),
                         (), ())

private:
    std::vector<Ref<SceneObject>> ItemCache;
};

}  // namespace client
