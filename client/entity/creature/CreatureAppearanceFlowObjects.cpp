// What floats beside a creature or runs after it: talismans, spirits, its flag.
#include "client/entity/creature/Creature.h"
#include "client/entity/looks/FlowObjectModule.h"
#include "client/entity/looks/HaloModule.h"
#include "client/entity/settings/FlowObjectEntityAttrMapping.h"

namespace client {

void CreatureAppearance::ChangeFlowObjectInternal(int which, int id, int flowMode, int outfitPart) {
    if (id == 0)
        DestroyFlowObjectByType(which);
    else
        flowObjectModule()->ChangeFlowObject(FlowType(which), id, FlowMode(flowMode), outfitPart);
}
void CreatureAppearance::ChangeFlowObjectInternal(int which, int id) {
    ChangeFlowObjectInternal(which, id, int(FlowMode::eFollow), eOutfitParts::FABAO);
}
void CreatureAppearance::ChangeFabaoInternal(int id) {
    ChangeFlowObjectInternal(int(FlowType::FaBao), id, int(FlowMode::eFollow), eOutfitParts::FABAO);
}
void CreatureAppearance::ChangeJingLingInternal(int id) {
    ChangeFlowObjectInternal(int(FlowType::JingLing), id, int(FlowMode::eRotateAround), eOutfitParts::JINGLING);
}
void CreatureAppearance::ChangeLingZhuInternal(int id) {
    ChangeFlowObjectInternal(int(FlowType::LingZhu), id, int(FlowMode::eRotateAround), eOutfitParts::LINGZHU);
}
void CreatureAppearance::ChangeFlagInternal(int flagValue) {
    if (flagValue == 0)
        DestroyFlowObjectByType(int(FlowType::Flag));
    else
        flowObjectModule()->ChangeFlagObject(stateFlagID, FlowMode::eFollowAndRotate);
}
void CreatureAppearance::DestroyFlowObjectByType(int which) {
    if (FlowObjectModule* flow = FindModule<FlowObjectModule>()) flow->DestroyFlowObjectByType(FlowType(which));
}

// ---- all of them

void CreatureAppearance::RefreshFlowObjects() {
    if (FlowObjectEntityAttrMapping::instance) FlowObjectEntityAttrMapping::instance->LoadOrRefreshFlowObjects(*this);
}
void CreatureAppearance::SetFlowEnabled(bool isActive) {
    if (FlowObjectModule* flow = FindModule<FlowObjectModule>()) flow->SetFlowEnabled(isActive);
}
void CreatureAppearance::SetFlowEnabledWithType(bool isActive, int flowType) {
    if (FlowObjectModule* flow = FindModule<FlowObjectModule>())
        flow->SetFlowEnabledWithType(isActive, FlowType(flowType));
}
void CreatureAppearance::SetFlowObjectChat(int which, const std::string& str) {
    if (FlowObjectModule* flow = FindModule<FlowObjectModule>()) flow->SetChat(FlowType(which), str);
}
void CreatureAppearance::SetFlowObjectChatDialogue(int which, const std::string& str, float time) {
    if (FlowObjectModule* flow = FindModule<FlowObjectModule>()) flow->SetChatDialogue(FlowType(which), str, time);
}

}  // namespace client
