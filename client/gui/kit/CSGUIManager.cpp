#include "client/gui/kit/CSGUIManager.h"

#include "client/frame/GameFrame.h"
#include "client/frame/log/GameLogger.h"
#include "client/gui/widgets/CSGUITextArea.h"
#include "client/hud/notices/CSGUIToast.h"
#include "engine/core/Instantiate.h"
#include "engine/core/Log.h"

namespace client {

void CSGUIManager::Awake() {
    instance_ = this;
    if (!transform().parent()) sceneObject().KeepAcrossScenes();
    if (defaultCanvas) {
        const Vec3 scale = defaultCanvas->rectTransform().localScale();
        mCanvasScaleValue = {scale.x, scale.y};
    }
    GameLogger::showToastAction = [](const std::string& text, float delay) {
        if (CSGUIManager* manager = Instance()) manager->ShowToast(text, delay);
    };
    GameLogger::showNotifyAction = [](const std::string& text) {
        if (CSGUIManager* manager = Instance()) manager->ShowNotify(text);
    };
}

CameraList& CSGUIManager::UICameras() {
    return GameFrame::UICamera;
}

// ---- short words

SceneObject* CSGUIManager::ShowText(SceneObject* prefab, const std::string& text) {
    if (!prefab || !defaultCanvas) return nullptr;
    SceneObject& shown = Instantiate(*prefab, {.parent = &defaultCanvas->transform()});
    shown.SetActive(true);
    if (auto* area = shown.GetComponent<CSGUITextArea>()) area->SetText(text);
    shown.transform().SetAsLastSibling();
    return &shown;
}
void CSGUIManager::ShowToast(const std::string& text, float delay) {
    SceneObject* shown = ShowText(ToastPrefab.get(), text);
    if (CSGUIToast* toast = shown ? shown->GetComponent<CSGUIToast>() : nullptr) toast->delay = delay;
}
void CSGUIManager::ShowNotify(const std::string& text) {
    ShowText(NotifyPrefab.get(), text);
}

void CSGUIManager::SetUIActorActive(bool value) {
    if (!UIActorRoot) return LogWarning("UI Actor Root is null");
    UIActorRoot->sceneObject().SetActive(value);
}

Component* CSGUIManager::GetCustomComponent(const SceneObject& sceneObject, const std::string& componentType) {
    const Type* type = Type::Find(componentType);
    return type ? sceneObject.GetComponent(*type) : nullptr;
}

}  // namespace client
