// The body of things that are no people or beasts: an effect that plays on.
//
//     body_.Play(1203, *this);               // in place of the one before
//     body_.FadeOut(transform().parent());   // it ends by itself, whatever becomes of this
#pragma once

#include "client/effects/play/EffectObjectBase.h"

namespace client {

class Creature;

// Below its owner's model root, to hide with him. None when it can't be played.
class EffectObject* PlayLoopingEffect(int effectID, const Creature& owner);

class EffectBody {
public:
    EffectObject* Play(int effectID, const Creature& owner);
    bool isAlive() const { return life_->IsVaild(); }
    void Destroy();
    void FadeOut(Transform* place);  // none: where it is. A hidden one goes at once.

private:
    std::shared_ptr<EffectPtr> life_ = EffectPtr::emptyptr();
};

}  // namespace client
