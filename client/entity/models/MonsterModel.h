// What is known of monsters, by the id of their configuration. The scripts have the rows, the tables their types.
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/tables/ActorTables.h"
#include "client/tables/EntityTables.h"

namespace client {

class MonsterModel : public Singleton<MonsterModel> {
public:
    static void InitConfig();  // reads the tables now
    // None when the scripts know none; they are asked until they answer.
    const monsterconfig* GetMonster(int id);
    const monstertype* GetMonsterTypeConfig(int id);
    const monstersoundconfig* GetMonsterSoundConfig(int id);
    int GetMonsterBornSoundID(int id, int defaultvalue);
    int GetMonsterDeadSoundID(int id, int defaultvalue);

private:
    std::unordered_map<int, std::optional<monsterconfig>> m_MonsterConfig;
};

}  // namespace client
