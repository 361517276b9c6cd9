#include "client/entity/groundevents/GroundEvents.h"

#include "client/actor/model/Actor.h"
#include "client/actor/model/ActorModelConfig.h"
#include "client/effects/play/EffectObject.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/effects/sound/SoundManager.h"
#include "client/frame/contracts/MapCameraLocator.h"
#include "client/tables/SceneTables.h"
#include "client/tables/SharedTable.h"

namespace client {

// ---- effects at the feet of running creatures

int MapEvent_Ground_RunEffectControl::FindEffect(int index) const {
    const auto* events = owner() ? At(&GroundEventConfing::_Ground_RunEffectConfig, GroundEvent(runEvent)) : nullptr;
    return events && index >= 0 && index < std::ssize(events->effectIds) ? events->effectIds[size_t(index)] : 0;
}

void MapEvent_Ground_RunEffectControl::ShowFootEffect(int index) {
    const int effectID = FindEffect(index);
    if (effectID <= 0) return;
    PlayAtFoot(effectID);
    if (SoundManager* sounds = SoundManager::Instance()) sounds->PlayPreloadEffect("RunEffect");
}
void MapEvent_Ground_RunEffectControl::ShowFootEffect(float forward, float right, int index) {
    const int effectID = FindEffect(index);
    if (effectID <= 0) return;
    PlayBeside(effectID, forward, right);
    if (SoundManager* sounds = SoundManager::Instance()) sounds->PlayPreloadEffect("RunEffect");
}

// ---- ground sounds

void MapEvent_Ground_EnvirSoundControler::PlayGroundSound() {
    const Creature* creature = owner();
    if (!creature) return;
    const auto* sound = At(&GroundEventConfing::_Ground_EnvirSoundEffectConfig, GroundEvent(soundEvent));
    if (sound && sound->effectID > 0) PlaySound(GetSoundIndex(sound->effectID, GetOwnerModelId(*creature)));
}

int MapEvent_Ground_EnvirSoundControler::GetOwnerModelId(const Creature& creature) const {
    const Actor* actor = creature.actor();
    if (!actor) return 0;
    return creature.IsMounting() ? actor->mountID
                                 : actor->GetAttachmentID(ActorModelConfig::GetPartName(eBodyParts::BODY));
}

int MapEvent_Ground_EnvirSoundControler::GetSoundIndex(int soundIndex, int modelID) {
    const scenesoundindexconfig* row = FindRow<scenesoundindexconfig>(soundIndex);
    if (!row) return -1;
    for (const SharedList<int>& pair : row->model_sound_map)
        if (pair.size() > 1 && pair[0] == modelID) return pair[1];
    return row->default_sound_id;
}

// ---- effects at the camera

void MapEvent_Ground_CameraEffectControler::LateUpdate() {
    if (!isOn || !IsCheckDue() || !owner() || !MapCameraLocator::hasMapCamera()) return;
    const int event = GroundEvent(cameraEvent);
    if (event == oldEventID) return;
    oldEventID = event;
    Hide();
    if (event != 0) Show(event);
}

void MapEvent_Ground_CameraEffectControler::Show(int event) {
    const auto* config = At(&GroundEventConfing::_Ground_CameraEffectConfig, event);
    EffectObject* effect = nullptr;
    if (!config || config->effectID <= 0 ||
        !EffectSystemLocator::effectManager->PlayEffect(effect, config->effectID,
                                                        EffectSystemLocator::globalEffectLOD()))
        return;
    shown_ = effect->Handle();
    effect->transform().SetParent(&MapCameraLocator::mainMapCamera()->transform(), Placement::Local);
    effect->transform().SetLocal(config->pos, Quat::Euler(config->angle), Vec3::one);
}

// Fades the effect out. Does nothing if it has already ended.
void MapEvent_Ground_CameraEffectControler::Hide() {
    if (const int handle = std::exchange(shown_, 0)) EffectSystemLocator::effectManager->SleepEffect(handle);
}

}  // namespace client
