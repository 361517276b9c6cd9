#include "client/entity/groundevents/FootMarks.h"

#include "client/scene/ground/GridMap.h"
#include "client/scene/live/MapManager.h"

namespace client {
namespace {

enum e_visibleState { defaultEff = 0, effect = 1, hidden = 2 };

// Reads the creature's own footmarks from its attributes. Returns false if it leaves none.
bool GetFootMarkEffect(const Creature& creature, int& effectID) {
    const entity_attr* record = creature.EntityAttr();
    const int visible = record ? record->visible_footmark() : int(defaultEff);
    if (visible != defaultEff && visible != effect) return false;
    const auto* player = dynamic_cast<const actor_attr*>(record);
    if (visible == effect && player && player->footmark() >= 1) effectID = player->footmark();
    return effectID > 0;
}

}  // namespace

bool MapEventFootMarkEffectController::FindMark(int index, const IGroundEffectTranslator& translator, int& effectID,
                                                int& soundID) const {
    const Creature* creature = owner();
    if (!creature) return false;
    const GridMap& grid = GridMap::Instance();
    const auto [column, row] = grid.transVector3ToIndex(transform().position());
    effectID = soundID = 0;
    const SceneGroundEffectAsset* ground = MapManager::Instance().GetSceneGroundEffectAsset();
    // Outside the grid, the index would belong to another cell.
    if (ground && grid.HasCell(column, row))
        ground->GetFootMarkEffect(grid.GetGridIndex(column, row), index, effectID, soundID);
    if (!GetFootMarkEffect(*creature, effectID)) return false;
    translator.Translate(effectID, soundID);
    return true;
}

void MapEventFootMarkEffectController::ShowFootEffect(int index, const IGroundEffectTranslator& translator) {
    int effectID, soundID;
    if (!FindMark(index, translator, effectID, soundID)) return;
    PlayAtFoot(effectID);
    PlaySound(soundID);
}

void MapEventFootMarkEffectController::ShowFootEffect(float forward, float right,
                                                      const IGroundEffectTranslator& translator, int index) {
    int effectID, soundID;
    if (!FindMark(index, translator, effectID, soundID)) return;
    PlayBeside(effectID, forward, right);
    PlaySound(soundID);
}

void MapEventOtherFootMarkEffectController::ShowFootEffect(int, const IGroundEffectTranslator&) {
    int effectID = 0;
    if (const Creature* creature = owner(); creature && GetFootMarkEffect(*creature, effectID)) PlayAtFoot(effectID);
}

}  // namespace client
