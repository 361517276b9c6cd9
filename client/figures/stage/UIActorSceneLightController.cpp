#include "client/figures/stage/UIActorSceneLightController.h"

#include "client/render/shadow/MobileShadowMapManager.h"
#include "engine/core/Lists.h"

namespace client {

UIActorSceneLightController::UIActorSceneLightController(SceneObject* lightRoot) : m_LightRoot(lightRoot) {
    if (!lightRoot) return;
    m_ActorLightActiveFlag = lightRoot->activeSelf();
    m_ActorLight = lightRoot->GetComponentInChildren<Light>();
    if (!m_ActorLight) return;
    const auto* mobile = m_ActorLight->GetComponent<MobileShadowLight>();
    m_ActorLightLightShadows = mobile ? mobile->m_LightShadows : m_ActorLight->shadows;
}

void UIActorSceneLightController::UseActorLight(Component& user, LightShadows shadow) {
    if (!Contains(m_BriskBehaviourIsUsingActorLight, Ref(&user))) m_BriskBehaviourIsUsingActorLight.emplace_back(&user);
    if (m_ActorLight) m_ActorLight->shadows = shadow;
    Switch(true);
}
void UIActorSceneLightController::UnuseActorLight(Component& user) {
    RemoveFirst(m_BriskBehaviourIsUsingActorLight, Ref(&user));
    if (m_SelfUsingActorLight)
        RestoreShadows();
    else if (!IsBorrowed())
        Switch(false);
}

void UIActorSceneLightController::SetActorLightActive(bool flag) {
    m_SelfUsingActorLight = flag;
    if (flag) RestoreShadows();
    if (flag || !IsBorrowed()) Switch(flag);
}

bool UIActorSceneLightController::IsBorrowed() {
    RemoveDead(m_BriskBehaviourIsUsingActorLight);
    return !m_BriskBehaviourIsUsingActorLight.empty();
}
void UIActorSceneLightController::RestoreShadows() {
    if (m_ActorLight && !IsBorrowed()) m_ActorLight->shadows = m_ActorLightLightShadows;
}
void UIActorSceneLightController::Switch(bool flag) {
    if (std::exchange(m_ActorLightActiveFlag, flag) != flag && m_LightRoot) m_LightRoot->SetActive(flag);
}

}  // namespace client
