// Gives the effects code access to the game.
#pragma once

#include "client/effects/play/IEffectWorld.h"

namespace client {

// Installed as EffectSystemLocator::world in MMORPGApplication::OnBeforeMainEntryInitialize,
// before the persistent roots are created. It has no fields, so one shared instance serves all
// effects.
class MMORPGEffectWorld : public IEffectWorld {
public:
    TransformPool* GetEffectObjectPool() override;
    std::shared_ptr<EffectMovementEventHandler> CreateMovementEventHandler(EffectObject& effect) override;
    std::shared_ptr<IGameEntityPtr> EntityOn(const SceneObject& object) override;
    bool DetectGroundRaycastHit(float x, float z, RaycastHit& hit) override;
    bool DetectGround(float x, float z, float& y) override;
};

}  // namespace client
