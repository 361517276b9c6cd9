#include "client/debug/preview/TestDisplayers.h"

#include "client/debug/console/DebugTexts.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/world/EntityManager.h"
#include "client/scene/MapHelper.h"
#include "client/scene/ground/PhysicsUtil.h"
#include "client/ui/sprites/SpriteConfig.h"
#include "engine/core/Log.h"

namespace client {

void NetworkDisplayer::Awake() {
    sceneObject().KeepAcrossScenes();
}

void RawDataDisplayer::TestFindPath() {
    LogInfo("{} to {} is {}", Variant(srcPos).ToText(), Variant(endPos).ToText(),
            TrueOrFalse(MapHelper::HasPath2D(srcPos.x, srcPos.z, endPos.x, endPos.z)));
}
void RawDataDisplayer::TestMovePlayer() {
    if (Creature* player = EntityManager::MainPlayer()) player->CommandWalk(PhysicsUtil::GetTerrainPosition(endPos), 1);
}
std::vector<std::string> RawDataDisplayer::SpriteData() const {
    std::vector<std::string> lines;
    const client::SpriteData* table = SpriteConfig::Instance().GetSpriteData();
    if (!table) return lines;
    for (const auto& [name, index] : table->SpriteIndex) {
        const std::string* bundle = table->Assetbundles.Find(index);
        lines.push_back(fmt::format("{}={}", name, bundle ? *bundle : ""));
    }
    return lines;
}

}  // namespace client
