#include "client/entity/settings/MonsterModel.h"

#include "client/script/PlinthConfigLookup.h"
#include "client/tables/ActorTables.h"
#include "client/tables/SharedTable.h"

namespace client {

const monsterconfig* MonsterModel::GetMonster(int id) {
    auto [row, isNew] = m_MonsterConfig.try_emplace(id);
    if (isNew) try {
            row->second = PlinthConfigLookup::CreateMonsterConfig(id);
        } catch (const std::exception& e) {
            LogException(e, fmt::format("configuration of monster {}", id));
        }
    return row->second ? &*row->second : nullptr;
}

const monstertype* MonsterModel::GetMonsterTypeConfig(int id) {
    return FindRow<monstertype>(id);
}
int MonsterModel::GetMonsterBornSoundID(int id, int defaultvalue) {
    const monstersoundconfig* sounds = FindRow<monstersoundconfig>(id);
    return sounds ? sounds->bornSound : defaultvalue;
}
int MonsterModel::GetMonsterDeadSoundID(int id, int defaultvalue) {
    const monstersoundconfig* sounds = FindRow<monstersoundconfig>(id);
    return sounds ? sounds->deadBehavior : defaultvalue;
}

}  // namespace client
