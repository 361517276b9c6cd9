// An effect that plays as long as its buff lasts, even if the creature's model changes. It moves with the skeleton;
// while the model is hidden, it stays at the creature's feet.
#pragma once

#include "client/effects/play/EffectObjectBase.h"

namespace client {

class Creature;
struct buffconfig;

class ConstantEffect {
public:
    ConstantEffect(Creature& creature, int64_t handle, const buffconfig& config);
    ConstantEffect(Creature& creature, int64_t handle, int id, std::string hardPoint);
    ~ConstantEffect();
    ConstantEffect(const ConstantEffect&) = delete;

    const int64_t handle;  // handle of the buff
    // Attaches the effect to its node on the skeleton, or to the creature itself while the model isn't visible.
    void Attach(Creature& creature, bool isVisible);

private:
    void Place(Transform& effect, Creature& creature, bool isVisible) const;
    int m_Effecthandle = 0;
    const std::string m_HardPoint;
};

}  // namespace client
