#include "client/entity/models/MonsterModel.h"

#include "client/script/PlinthConfigLookup.h"
#include "client/tables/SharedTable.h"

namespace client {

void MonsterModel::InitConfig() {
    FindRow<monstertype>(0);
    FindRow<monstersoundconfig>(0);
}

const monsterconfig* MonsterModel::GetMonster(int id) {
    auto row = m_MonsterConfig.find(id);
    if (row == m_MonsterConfig.end()) try {
            row = m_MonsterConfig.try_emplace(id, PlinthConfigLookup::CreateMonsterConfig(id)).first;
        } catch (const std::exception& e) {
            LogException(e, fmt::format("configuration of monster {}", id));
            return nullptr;
        }
    return row->second ? &*row->second : nullptr;
}

const monstertype* MonsterModel::GetMonsterTypeConfig(int id) {
    return FindRow<monstertype>(id);
}
const monstersoundconfig* MonsterModel::GetMonsterSoundConfig(int id) {
    return FindRow<monstersoundconfig>(id);
}
int MonsterModel::GetMonsterBornSoundID(int id, int defaultvalue) {
    const monstersoundconfig* sounds = GetMonsterSoundConfig(id);
    return sounds ? sounds->bornSound : defaultvalue;
}
int MonsterModel::GetMonsterDeadSoundID(int id, int defaultvalue) {
    const monstersoundconfig* sounds = GetMonsterSoundConfig(id);
    return sounds ? sounds->deadBehavior : defaultvalue;
}

}  // namespace client
