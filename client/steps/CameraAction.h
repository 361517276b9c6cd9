// Base class for steps that move the map's camera or change its image. Whether the step applies to this creature is
// decided at the start of the run. Has no effect if there is no map camera, as on stages.
#pragma once

#include "client/action/Action.h"
#include "client/entity/creature/Creature.h"
#include "client/net/eEntityType.h"
#include "client/scene/camera/CineMapCamera.h"

namespace client {

class CameraAction : public Action {
public:
    BOOST_DESCRIBE_CLASS(CameraAction, (Action), (), (), ())

protected:
    virtual bool IsMeant() const = 0;
    virtual void Show(CineMapCamera& camera) = 0;

    bool IsMainPlayer() const { return m_Creature && m_Creature->IsEntityOf(TYPE_MAIN_PLAYER); }
    bool IsPlayerPet() const { return m_Creature && m_Creature->IsEntityOf(TYPE_PLAYER_PET); }
    bool SupportsCamera() const { return m_Creature && m_Creature->m_SupportCameraAction; }

private:
    void OnAwake() override { isMeant_ = IsMeant(); }
    ActionStatus OnUpdate() override {
        if (CineMapCamera* camera = CineMapCamera::Instance(); camera && isMeant_) Show(*camera);
        return ActionStatus::Success;
    }
    bool isMeant_ = false;
};

}  // namespace client
