// A list with one copy of a template per entry. The script fills each of them:
//
//     widget:SetChildSimpleListAndWinlua(4, #mails, window)
//     function Window:OnSimpleRefresh(item, number) ... end            -- numbers from 1
//
// Items that are no longer needed are deactivated and reused later.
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
    // Calls the script for one item. `index` counts from 0, and the script gets it as it is, instead of a number from
    // 1.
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
