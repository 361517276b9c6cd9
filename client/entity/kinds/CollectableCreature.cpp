#include "client/entity/kinds/CollectableCreature.h"

#include "client/entity/models/MonsterModel.h"

namespace client {

void CollectableCreature::BeginLife() {
    NPCBase::BeginLife();
    m_MonsterConfig = nullptr;
    m_MonsterTypeConfig = nullptr;
    m_DespawnTime = 0;
}

void CollectableCreature::InitProperty() {
    NPCBase::InitProperty();
    m_MonsterConfig = MonsterModel::Instance().GetMonster(entityID32());
    if (!m_MonsterConfig)
        return LogError("No Monster Config {0} {1} For CollectableCreature", entityID32(), sceneObject().name());
    m_MonsterTypeConfig = MonsterModel::Instance().GetMonsterTypeConfig(m_MonsterConfig->monsterType);
    m_DeadBehavior = m_MonsterConfig->deadBehavior;
    m_DisappearBehavior = m_MonsterConfig->disappear;
    m_DespawnTime = DespawnTime(*m_MonsterConfig, false);
}

void CollectableCreature::DoNormalCommandDead(bool kick, int dispear, bool, float, int64_t) {
    const monsterconfig* row = m_MonsterConfig;
    if (!row) return;
    m_DespawnTime = DespawnTime(*row, dispear);
    if (m_DespawnTime > 0) NPCBase::DoNormalCommandDead(kick, dispear, row->isBaiShi, m_DespawnTime, 0);
}

// Removes the collectable after `delay`. Without a delay, a dead one remains for its despawn time, and one that was
// gathered disappears at once.
void CollectableCreature::DespawnSelf_Impl(float delay) {
    NPCBase::DespawnSelf_Impl(delay == 0 && IsDead() ? m_DespawnTime : delay);
}

void CollectableCreature::SetHUDName(const std::string& name, bool fadeout) {
    const std::string color = m_MonsterTypeConfig ? m_MonsterTypeConfig->color : "";
    if (name.empty() || color.empty()) return NPCBase::SetHUDName(name, fadeout);
    const char* mark = color.starts_with('#') ? "" : "#";
    NPCBase::SetHUDName(fmt::format("<color={}{}>{}</color>", mark, color, name), fadeout);
}

}  // namespace client
