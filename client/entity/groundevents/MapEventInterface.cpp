#include "client/entity/groundevents/MapEventInterface.h"

#include "client/entity/control/FindCreature.h"
#include "client/entity/groundevents/FootMarks.h"
#include "client/entity/groundevents/GroundEvents.h"
#include "client/entity/groundevents/GroundFog.h"
#include "client/net/IEntityReceiver.h"

namespace client {
namespace {

template <class Controller>
void Give(int64_t handle) {
    if (Creature* creature = FindCreature(handle)) creature->sceneObject().GetOrAddComponent<Controller>();
}

}  // namespace

void MapEventInterface::CreateFootMarkEffectControl(int64_t handle) {
    if (handle == IEntityReceiver::Instance().MainPlayerHandle())
        Give<MapEventFootMarkEffectController>(handle);
    else
        Give<MapEventOtherFootMarkEffectController>(handle);
}
void MapEventInterface::Create_Ground_RunEffectControl(int64_t handle) {
    Give<MapEvent_Ground_RunEffectControl>(handle);
}
void MapEventInterface::Create_Ground_EnvirSoundControl(int64_t handle) {
    Give<MapEvent_Ground_EnvirSoundControler>(handle);
}
void MapEventInterface::Create_Ground_FogEffectControl(int64_t handle) {
    Give<MapEvent_Ground_FogEffectControler>(handle);
}
void MapEventInterface::Create_Ground_CameraEffectControl(int64_t handle) {
    Give<MapEvent_Ground_CameraEffectControler>(handle);
}
void MapEventInterface::Create_MapEventTrigger(int64_t handle) {
    Give<MapEventTrigger>(handle);
}

}  // namespace client
