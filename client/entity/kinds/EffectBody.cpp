#include "client/entity/kinds/EffectBody.h"

#include "client/effects/play/EffectObject.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/entity/creature/Creature.h"

namespace client {

EffectObject* PlayLoopingEffect(int effectID, const Creature& owner) {
    EffectObject* effect = nullptr;
    const int layer = owner.sceneObject().layer();
    if (!EffectSystemLocator::effectManager->PlayEffect(effect, effectID, EffectSystemLocator::globalEffectLOD(), layer,
                                                        LifeTimeType::Loop))
        return nullptr;
    effect->transform().SetParent(owner.ModelRoot(), Placement::Local);
    return effect;
}

EffectObject* EffectBody::Play(int effectID, const Creature& owner) {
    Destroy();
    EffectObject* effect = effectID != 0 ? PlayLoopingEffect(effectID, owner) : nullptr;
    if (effect) life_ = effect->ThisWeakPtr();
    return effect;
}

void EffectBody::Destroy() {
    const auto life = std::exchange(life_, EffectPtr::emptyptr());
    if (life->IsVaild()) life->rawObject()->DestroyEffect();
}
void EffectBody::FadeOut(Transform* place) {
    if (isAlive() && !life_->rawObject()->sceneObject().activeInHierarchy()) return Destroy();
    const auto life = std::exchange(life_, EffectPtr::emptyptr());
    if (!life->IsVaild()) return;
    if (place) life->rawObject()->transform().SetParent(place);
    life->RequestSleep(true);
}

}  // namespace client
