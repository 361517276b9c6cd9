// The effect that a buff shows all its life, whatever becomes of its creature's body: it moves with the skeleton, and
// to the creature's feet while that is unseen.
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

    const int64_t handle;  // the buff's
    // Onto its place on the skeleton, or to the creature itself while that isn't seen.
    void Attach(Creature& creature, bool isVisible);

private:
    void Place(Transform& effect, Creature& creature, bool isVisible) const;
    int m_Effecthandle = 0;
    const std::string m_HardPoint;
};

}  // namespace client
