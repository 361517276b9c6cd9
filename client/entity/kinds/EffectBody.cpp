#include "client/entity/kinds/EffectBody.h"

#include "client/effects/play/EffectObject.h"
#include "client/effects/play/EffectSystemLocator.h"

namespace client {

EffectObject* PlayLoopingEffect(int effectID, Transform& parent) {
    EffectObject* effect = nullptr;
    const int layer = parent.sceneObject().layer();
    if (!EffectSystemLocator::effectManager->PlayEffect(effect, effectID, 0, layer, LifeTimeType::Loop)) return nullptr;
    effect->transform().SetParent(&parent, Placement::Local);
    return effect;
}

EffectObject* EffectBody::Play(int effectID, Transform& parent) {
    Destroy();
    EffectObject* effect = effectID != 0 ? PlayLoopingEffect(effectID, parent) : nullptr;
    if (effect) life_ = effect->ThisWeakPtr();
    return effect;
}

void EffectBody::Destroy() {
    const auto life = std::exchange(life_, EffectPtr::emptyptr());
    if (life->IsVaild()) life->rawObject()->DestroyEffect();
}
void EffectBody::FadeOut(Transform* place) {
    const auto life = std::exchange(life_, EffectPtr::emptyptr());
    if (!life->IsVaild()) return;
    if (place) life->rawObject()->transform().SetParent(place);
    life->RequestSleep(true);
}

}  // namespace client
