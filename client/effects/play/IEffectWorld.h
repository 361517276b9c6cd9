// The functions of the game that effects use.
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
    // The pool of effect objects.
    virtual TransformPool* GetEffectObjectPool() { return nullptr; }
    // Creates the handler that reacts when the movement of an effect ends. Null: the effect just ends.
    virtual std::shared_ptr<EffectMovementEventHandler> CreateMovementEventHandler(EffectObject& effect) {
        return nullptr;
    }
    // Returns the creature to which the object belongs, or null.
    virtual std::shared_ptr<IGameEntityPtr> EntityOn(const SceneObject& object) { return nullptr; }
    // Find the ground at a position. Return false and leave the result unchanged if its height is unknown.
    virtual bool DetectGroundRaycastHit(float x, float z, RaycastHit& hit) { return false; }
    virtual bool DetectGround(float x, float z, float& y) { return false; }
};

}  // namespace client
