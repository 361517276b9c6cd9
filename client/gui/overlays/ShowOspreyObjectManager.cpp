/*
 * Loads a template by name, puts an instance of it on a canvas, starts its animation and leaves
 * its removal to a timer. CreateUI keeps the loader in loads_ until its callback runs; OnLoadedUI
 * then enters the object in m_uiCacheDic. Both maps use the name as the caller spelled it,
 * although the path is in lower case, so DestoryUI needs the same spelling as CreateUI.
 */
#include "client/gui/overlays/ShowOspreyObjectManager.h"

#include "client/common/components/LifetimeComponents.h"
#include "client/frame/GameFrame.h"
#include "client/gui/kit/CSGUIManager.h"
#include "engine/animation/Animator.h"
#include "engine/text/Text.h"

namespace client {

void ShowOspreyObjectManager::CreateUI(const std::string& name, const Showing& showing) {
    loads_[name].LoadAssetAsGameObject(ToLower(fmt::format("ui/windows/ospreyobjects/{}.ab", name)), "",
                                       [this, name, showing](Template* prefab) {
                                           // Both references are taken before the erase, because
                                           // the loader goes with its entry. The entry is erased
                                           // after a failed load too.
                                           const Strong<Template> held = prefab;
                                           const AssetRefPtr bundle = loads_[name].assetRef();
                                           loads_.erase(name);
                                           if (held) OnLoadedUI(name, showing, *held, bundle);
                                       },
                                       {eABLoadPriority::eImportant});
}

static Transform* Layer(int canvasIndex) {
    if (GameFrame::isMiniWorld) {
        SceneObject* canvas = SceneObject::Find("UICanvas");
        return canvas ? &canvas->transform() : nullptr;
    }
    CSGUIManager* manager = CSGUIManager::Instance();
    return manager ? &manager->GetUICanvas(canvasIndex) : nullptr;
}

void ShowOspreyObjectManager::OnLoadedUI(const std::string& name, const Showing& showing, Template& prefab,
                                         const AssetRefPtr& bundle) {
    Transform* layer = Layer(showing.canvasIndex);
    if (!layer) return;
    SceneObject& made = Instantiate(prefab, {.parent = layer});
    made.AddComponent<AssetRefHolderBrisk>().SetAssetRef(bundle);
    if (auto* animator = made.GetComponent<Animator>()) {
        if (showing.speed > 0) animator->speed = showing.speed;
        // Trigger and state are both set before Advance(0), which evaluates them without letting
        // time pass.
        animator->SetTrigger("tBreak");
        animator->SetInteger("nStateID", showing.animationID);
        animator->Advance(0);
    }
    made.AddComponent<GameObjectDelayDestroy>().delay = showing.lifeTime;
    // The earlier object goes only now, so it stays if no layer was found above.
    RemoveShown(name);
    m_uiCacheDic[name] = &made;
}

void ShowOspreyObjectManager::DestoryUI(const std::string& name) {
    loads_.erase(name);
    RemoveShown(name);
}
void ShowOspreyObjectManager::RemoveShown(const std::string& name) {
    auto found = m_uiCacheDic.find(name);
    if (found == m_uiCacheDic.end()) return;
    // The Ref is empty if the object's own timer has already ended it.
    if (found->second) Destroy(*found->second);
    m_uiCacheDic.erase(found);
}

}  // namespace client
