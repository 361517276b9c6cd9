#include "client/gui/lists/CSGUISimpleList.h"

#include "client/gui/windows/CSGUIWindowLua.h"
#include "engine/core/Attempt.h"
#include "engine/core/Instantiate.h"

namespace client {

void CSGUISimpleList::SetListData(int Count) {
    if (!ItemPrefab || !Context) return;
    const Ref<CSGUISimpleList> self = this;  // a script may destroy this list
    const size_t count = size_t(std::max(0, Count));
    for (size_t i = count; i < ItemCache.size(); ++i)
        if (ItemCache[i]) ItemCache[i]->SetActive(false);
    for (size_t i = 0; i < count && self && ItemPrefab && Context; ++i) {
        if (i >= ItemCache.size()) ItemCache.resize(i + 1);
        if (!ItemCache[i]) ItemCache[i] = &Instantiate(*ItemPrefab, {.parent = Context.get()});
        ItemCache[i]->SetActive(true);
        if (self && i < ItemCache.size())
            Attempt("a row of a list", [&] { CallLuaFunc(ItemCache[i].get(), int(i) + 1, OnRefreshFun); });
    }
}

void CSGUISimpleList::SetListDataAndWinlua(int Count, CSGUIWindowLua* window) {
    winlua = window;
    SetListData(Count);
}

void CSGUISimpleList::RefreshItem(int index) {
    if (index >= 0 && size_t(index) < ItemCache.size())
        CallLuaFunc(ItemCache[size_t(index)].get(), index, OnRefreshFun);
}

void CSGUISimpleList::ClearItemCache() {
    for (const Ref<SceneObject>& item : std::exchange(ItemCache, {}))
        if (item) Destroy(*item);
}

void CSGUISimpleList::CallLuaFunc(SceneObject* go, int index, const std::string& funcName) {
    if (!winlua || !go || funcName.empty()) return;
    if (CSGUIWindowLua* own = go->GetComponent<CSGUIWindowLua>())
        winlua->Call(funcName, own, index);
    else
        winlua->Call(funcName, go, index);
}

}  // namespace client
