// A node that moves or colours the picture of the map, for one creature's deeds or for none. It decides when its run
// begins, and does its work in one tick. Without a map's camera, as on stages, it has no effect.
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
