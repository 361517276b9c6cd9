#include "client/render/quality/R4OMapSettings.h"

#include "client/render/quality/IT4MSceneLoadedListener.h"
#include "engine/text/Text.h"

namespace client {

Sequence R4OMapSettings::AfterSceneLoaded(bool isRuntimeScene) {
    if (std::exchange(m_HasInvokeAfterSceneLoaded, true)) co_return;
    std::vector<Ref<Component>> listeners;
    for (Component* component : sceneObject().GetComponentsInChildren<Component>(true))
        if (dynamic_cast<IT4MSceneLoadedListener*>(component)) listeners.emplace_back(component);
    auto as = [](const Ref<Component>& component) { return dynamic_cast<IT4MSceneLoadedListener*>(component.get()); };
    std::stable_sort(listeners.begin(), listeners.end(),
                     [&](const auto& a, const auto& b) { return as(a)->loadOrder() < as(b)->loadOrder(); });
    for (const Ref<Component>& each : listeners) {
        IT4MSceneLoadedListener* listener = as(each);
        if (!listener || !listener->isOn()) continue;
        if (!std::exchange(listener->isAfterSceneLoaded, true)) {
            each->sceneObject().SetActive(true);
            listener->OnAfterSceneLoaded(isRuntimeScene);
        }
        co_await NextFrame();
    }
    FinishAfterSceneLoaded();
}

void R4OMapSettings::FinishAfterSceneLoaded() {
    s_Instance = this;
    if (!fogSettings) fogSettings = RenderSettings::active();
    ResetFogSettings();
    onAfterSceneLoaded.Fire();
}

void R4OMapSettings::ResetFogSettings() {
    if (!fogSettings) return;
    RenderSettings& now = RenderSettings::active();
    now.fog = fogSettings->fog;
    now.fogMode = fogSettings->fogMode;
    now.fogColor = fogSettings->fogColor;
    now.fogDensity = fogSettings->fogDensity;
    now.fogStartDistance = fogSettings->fogStartDistance;
    now.fogEndDistance = fogSettings->fogEndDistance;
}

const std::array<Ref<Transform>, 4>& R4OMapSettings::mapLODRoot() {
    if (m_MapLODRoot) return *m_MapLODRoot;
    m_MapLODRoot.emplace();
    for (Transform* child : transform().children()) {
        const std::string name = ToLower(child->name());
        for (size_t i = 0; i < m_MapLODRoot->size(); ++i)
            if (name == fmt::format("lod{}", i + 1)) (*m_MapLODRoot)[i] = child;
    }
    return *m_MapLODRoot;
}

}  // namespace client
