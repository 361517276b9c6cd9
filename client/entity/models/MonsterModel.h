// Data about monsters by their configuration id. Their rows come from the scripts, the monster types from the tables.
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/tables/ActorTables.h"
#include "client/tables/EntityTables.h"

namespace client {

class MonsterModel : public Singleton<MonsterModel> {
public:
    static void InitConfig();  // loads the tables immediately
    // Returns the monster's row, or null if the scripts don't know the monster. They are asked only once, unless they
    // fail.
    const monsterconfig* GetMonster(int id);
    const monstertype* GetMonsterTypeConfig(int id);
    const monstersoundconfig* GetMonsterSoundConfig(int id);
    int GetMonsterBornSoundID(int id, int defaultvalue);
    int GetMonsterDeadSoundID(int id, int defaultvalue);

private:
    std::unordered_map<int, std::optional<monsterconfig>> m_MonsterConfig;
};

}  // namespace client
