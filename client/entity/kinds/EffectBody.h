// A looping effect that serves as the body of a creature without a model.
//
//     body_.Play(1203, *this);               // replaces the previous effect
//     body_.FadeOut(transform().parent());   // the effect ends by itself, even if this object is destroyed
#pragma once

#include "client/effects/play/EffectObjectBase.h"

namespace client {

class Creature;

// Plays the effect below the owner's model root, so that it is hidden together with the owner. Returns null if it can't
// be played.
class EffectObject* PlayLoopingEffect(int effectID, const Creature& owner);

class EffectBody {
public:
    EffectObject* Play(int effectID, const Creature& owner);
    bool isAlive() const { return life_->IsVaild(); }
    void Destroy();
    // Fades the effect out, or ends it at once if it is hidden. `place`: the effect's parent from now on; null keeps
    // the old one.
    void FadeOut(Transform* place);

private:
    std::shared_ptr<EffectPtr> life_ = EffectPtr::emptyptr();
};

}  // namespace client
