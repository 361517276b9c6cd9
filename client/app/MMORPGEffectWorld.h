// The game as effects see it.
#pragma once

#include "client/effects/play/IEffectWorld.h"

namespace client {

class MMORPGEffectWorld : public IEffectWorld {
public:
    // Set by the skill effects, which alone know what a hit does.
    static inline std::function<std::shared_ptr<EffectMovementEventHandler>(EffectObject& effect)> movementEventHandler;

    TransformPool* GetEffectObjectPool() override;
    std::shared_ptr<EffectMovementEventHandler> CreateMovementEventHandler(EffectObject& effect) override {
        return movementEventHandler ? movementEventHandler(effect) : nullptr;
    }
    bool DetectGroundRaycastHit(float x, float z, RaycastHit& hit) override;
    bool DetectGround(float x, float z, float& y) override;
};

}  // namespace client
