// Shares the light on the figures in windows. It is on while the stage itself or anybody who has borrowed it wants it;
// borrowers bring their own kind of shadow, and the first one comes back after the last of them.
//
//     UIActorScene::UseActorLight(*this, true, LightShadows::None);        // and with false once it isn't needed
#pragma once

#include "client/Common.h"
#include "engine/core/ClaimsByObject.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Light.h"

namespace client {

class UIActorSceneLightController {
public:
    UIActorSceneLightController() = default;
    // The first active light below it is the one.
    explicit UIActorSceneLightController(SceneObject* lightRoot);

    void UseActorLight(Component& user, LightShadows shadow);
    void UnuseActorLight(Component& user);
    void SetActorLightActive(bool flag);  // the stage's own wish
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
    bool m_ActorLightActiveFlag = false;  // as it was switched last; others may do it behind its back
};

}  // namespace client
