// What effects need of the game they play in.
#pragma once

#include "client/Common.h"

namespace engine {
struct RaycastHit;
}

namespace client {

class EffectMovementEventHandler;
class EffectObject;
class IGameEntityPtr;
class TransformPool;

class IEffectWorld {
public:
    virtual ~IEffectWorld() = default;
    // Where effect objects rest between two uses.
    virtual TransformPool* GetEffectObjectPool() { return nullptr; }
    // Who reacts when a flying effect arrives or gives up. None: the effect just ends.
    virtual std::shared_ptr<EffectMovementEventHandler> CreateMovementEventHandler(EffectObject& effect) {
        return nullptr;
    }
    // Who stands there; none for a mere thing.
    virtual std::shared_ptr<IGameEntityPtr> EntityOn(const SceneObject& object) { return nullptr; }
    // False, and nothing is written, where the ground is unknown.
    virtual bool DetectGroundRaycastHit(float x, float z, RaycastHit& hit) { return false; }
    virtual bool DetectGround(float x, float z, float& y) { return false; }
};

}  // namespace client
