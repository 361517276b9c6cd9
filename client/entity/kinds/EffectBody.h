// The body of things that are no people or beasts: an effect that plays on.
//
//     body_.Play(1203, transform());         // in place of the one before
//     body_.FadeOut(transform().parent());   // it ends by itself, whatever becomes of this
#pragma once

#include "client/effects/play/EffectObjectBase.h"

namespace client {

// None when it can't be played.
class EffectObject* PlayLoopingEffect(int effectID, Transform& parent);

class EffectBody {
public:
    EffectObject* Play(int effectID, Transform& parent);
    bool isAlive() const { return life_->IsVaild(); }
    void Destroy();
    void FadeOut(Transform* place);  // none: where it is

private:
    std::shared_ptr<EffectPtr> life_ = EffectPtr::emptyptr();
};

}  // namespace client
