// Shares the light of the character previews. It is on while the stage or any other component uses it. Other components
// set their own kind of shadows; the original kind is restored when the last of them releases the light.
//
//     UIActorScene::UseActorLight(*this, true, LightShadows::None);        // pass false to release it
#pragma once

#include "client/Common.h"
#include "engine/core/ClaimsByObject.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Light.h"

namespace client {

class UIActorSceneLightController {
public:
    UIActorSceneLightController() = default;
    // Uses the first active light below `lightRoot`.
    explicit UIActorSceneLightController(SceneObject* lightRoot);

    void UseActorLight(Component& user, LightShadows shadow);
    void UnuseActorLight(Component& user);
    // Switches the light on or off for the UIActorScene itself. All other users call `UseActorLight`.
    void SetActorLightActive(bool flag);
    void ForceSetActorLightActive(bool flag) { Switch(flag); }
    void ForceActorLight(Claim<bool>& claim, bool active) {
        if (m_LightRoot) ClaimSwitch(claim, *m_LightRoot, active);
    }
    bool GetActorLightActiveState() const { return m_LightRoot && m_LightRoot->activeSelf(); }

    BOOST_DESCRIBE_CLASS(UIActorSceneLightController, (),
                         (UseActorLight, UnuseActorLight, SetActorLightActive, ForceSetActorLightActive,
                          GetActorLightActiveState),
                         (), ())

private:
    bool IsBorrowed();
    void RestoreShadows();
    void Switch(bool flag);

    Ref<SceneObject> m_LightRoot;
    std::vector<Ref<Component>> m_BriskBehaviourIsUsingActorLight;
    bool m_SelfUsingActorLight = false;
    Ref<Light> m_ActorLight;
    LightShadows m_ActorLightLightShadows = LightShadows::None;
    // whether this class last switched the light on or off; a claim may have changed the light's real state since
    bool m_ActorLightActiveFlag = false;
};

}  // namespace client
