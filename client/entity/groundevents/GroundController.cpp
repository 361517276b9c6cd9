#include "client/entity/groundevents/GroundController.h"

#include "client/actor/model/Actor.h"
#include "client/effects/play/EffectObject.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/effects/sound/SoundManager.h"
#include "client/entity/models/CommonConfigModel.h"
#include "client/scene/ground/GridMap.h"
#include "client/scene/live/MapManager.h"
#include "engine/core/Time.h"

namespace client {
namespace {

void Play(int effectID, const Vec3& position, const Quat& rotation) {
    if (effectID <= 0) return;
    EffectObject* effect;
    EffectSystemLocator::effectManager->PlayEffect(effect, effectID, EffectSystemLocator::globalEffectLOD(), position,
                                                   rotation);
}

}  // namespace

Creature* GroundController::owner() const {
    auto* creature = GetComponent<Creature>();
    const bool isSeen = creature && !creature->IsModelHiddenBy(~0) && creature->IsRendererLayerVisible();
    return isOn && isSeen ? creature : nullptr;
}

const GroundEventConfing* GroundController::MapEvents() {
    return MapManager::hasInstance() ? MapManager::Instance().GroundEvents() : nullptr;
}
int GroundController::GroundEvent(int type) const {
    return GridMap::Instance().GetAstarGridEventByType(transform().position(), type);
}

bool GroundController::IsCheckDue() {
    return Time::IsDue(TimeCounter, CheckTime);
}

void GroundController::PlayAtFoot(int effectID) const {
    const auto* creature = GetComponent<Creature>();
    const commonconfig* common = CommonConfigModel::GetConfig();
    const Actor* actor = creature ? creature->actor() : nullptr;
    const Transform* foot = actor && common ? actor->GetAttachmentPoint(common->HP_TAG_FOOT, false) : nullptr;
    Play(effectID, foot ? foot->position() : transform().position(), transform().rotation());
}
void GroundController::PlayBeside(int effectID, float forward, float right) const {
    const Vec3 aside = transform().forward() * forward + transform().right() * right;
    Play(effectID, transform().position() + aside, transform().rotation());
}

void GroundController::PlaySound(int soundID) {
    if (SoundManager* sounds = SoundManager::Instance(); sounds && soundID > 0)
        sounds->PlayEffect(soundID, false, 0, 0);
}

}  // namespace client
