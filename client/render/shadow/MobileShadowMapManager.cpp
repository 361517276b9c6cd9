/*
 * Decides which of the registered lights cast shadows. Lights enter a shared list when enabled and
 * leave it when disabled, and the manager is told after each change. In single mode the light
 * enabled last casts alone; otherwise all follow m_EnabledMobileShadowMap. Behaviours on other
 * objects request shadows, optionally after a delay, and the last one to go can switch them off.
 */
#include "client/render/shadow/MobileShadowMapManager.h"

#include "engine/core/Lists.h"
#include "engine/core/SceneObject.h"

namespace client {

std::vector<Ref<MobileShadowLight>>& MobileShadowLight::mobileShadowLight() {
    // Allocated and never freed, so the list is still valid for components that are disabled while
    // the program shuts down.
    static auto& lights = *new std::vector<Ref<MobileShadowLight>>;
    return lights;
}
void MobileShadowLight::Cast(bool shadows) {
    if (auto* light = GetComponent<Light>()) light->shadows = shadows ? m_LightShadows : LightShadows::None;
}
void MobileShadowLight::OnEnable() {
    // Removing an earlier entry avoids duplicates and moves the light to the end, which marks it
    // as the latest.
    RemoveFirst(mobileShadowLight(), Ref(this));
    mobileShadowLight().emplace_back(this);
    MobileShadowMapManager::OnMobileShadowLightListChanged(*this, true);
}
void MobileShadowLight::OnDisable() {
    RemoveFirst(mobileShadowLight(), Ref(this));
    MobileShadowMapManager::OnMobileShadowLightListChanged(*this, false);
}

void MobileShadowMapManager::OnMobileShadowLightListChanged(MobileShadowLight& light, bool added) {
    MobileShadowMapManager* manager = Instance();
    // In single mode any change can alter which light is last, so all are set again. Otherwise
    // only a new light needs its state.
    if (manager && manager->m_SingleMode)
        manager->Apply();
    else if (manager && added)
        light.Cast(manager->m_EnabledMobileShadowMap);
}

void MobileShadowMapManager::OnLatestChanged(const Latest& latest) {
    if (latest) latest->Apply();
}

void MobileShadowMapManager::CastAll(bool shadows) {
    for (const Ref<MobileShadowLight>& each : MobileShadowLight::mobileShadowLight())
        if (each) each->Cast(shadows);
}
void MobileShadowMapManager::Apply() {
    CastAll(!m_SingleMode && m_EnabledMobileShadowMap);
    // Dead entries must go before back() is used. With A, B and C enabled in this order, C casts;
    // once C is disabled, B does.
    RemoveDead(MobileShadowLight::mobileShadowLight());
    if (m_SingleMode && !MobileShadowLight::mobileShadowLight().empty())
        MobileShadowLight::mobileShadowLight().back()->Cast(true);
}
Sequence MobileShadowMapManager::ApplyAfter(float delay) {
    co_await Seconds(delay);
    Apply();
}

void MobileShadowMapManager::EnableShadowMap(float delay) {
    m_EnabledMobileShadowMap = true;
    // Stops an earlier delayed start, so that the newest delay counts.
    delayed_.Stop();
    if (!(delay > 0)) return Apply();
    CastAll(false);
    delayed_ = StartSequence(ApplyAfter(delay));
}
void MobileShadowMapManager::DisableShadowMap() {
    m_EnabledMobileShadowMap = false;
    delayed_.Stop();
    CastAll(false);
}
void MobileShadowMapManager::SetSingleMode(bool single) {
    // Setting the same mode again leaves a running delay alone; a real change ends it and applies
    // at once.
    if (std::exchange(m_SingleMode, single) == single) return;
    delayed_.Stop();
    Apply();
}

// The enabled components that request shadows. They are listed here because a component that is being destroyed still
// counts as active until its hooks have run.
static std::vector<Ref<EnableMobileShadowMapBehaviour>>& ThoseWhoWantShadows() {
    static auto& all = *new std::vector<Ref<EnableMobileShadowMapBehaviour>>;
    RemoveDead(all);
    return all;
}
void EnableMobileShadowMapBehaviour::OnEnable() {
    if (!m_TriggerEnableMobileShadowMap) return;
    ThoseWhoWantShadows().emplace_back(this);
    if (auto* manager = MobileShadowMapManager::Instance()) manager->EnableShadowMap(m_Delay);
}
void EnableMobileShadowMapBehaviour::OnDisable() {
    RemoveFirst(ThoseWhoWantShadows(), Ref(this));
    auto* manager = MobileShadowMapManager::Instance();
    // If A and B both request shadows, disabling A changes nothing because B is still listed;
    // disabling B then switches them off, provided B has m_TriggerDisableMobileShadowMap set.
    if (manager && m_TriggerDisableMobileShadowMap && ThoseWhoWantShadows().empty()) manager->DisableShadowMap();
}
void EnableMobileShadowMapBehaviourGroup::Awake() {
    for (const Item& item : m_EnableMobileShadowMapBehaviourGroupItemArray)
        if (item.target)
            item.target->sceneObject().AddComponent<EnableMobileShadowMapBehaviour>(
                [&](EnableMobileShadowMapBehaviour& made) { made.m_Delay = item.delay; });
}

}  // namespace client
