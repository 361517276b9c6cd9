// The monster table of the scripts:
//
//     MonsterRows rows(scripts);
//     rows.Set(7, "{monsterType = 2, volume = 3}");        // fields by name; the others are 0
#pragma once

#include "client/entity/models/MonsterModel.h"
#include "client/script/PlinthConfigLookup.h"
#include "engine/lua/ScriptState.h"

namespace client {

class MonsterRows {
    ScriptState& scripts_;

public:
    explicit MonsterRows(ScriptState& scripts) : scripts_(scripts) {
        scripts.Run(R"(
            monsters = {}
            local fields = {"turnSpeed", "bodySpeedWeight", "monsterType", "camp", "delayRemove", "moveSpeed", "volume",
                            "selectionScale", "bornBehavior", "deadBehavior", "playTime", "shadowType", "disappear",
                            "disappear_time", "isBaiShi", "dropDelay", "showlevel", "footEffect"}
            function Row(values)
                local row = {"beast"}
                for _, field in ipairs(fields) do row[#row + 1] = values[field] or 0 end
                for _, value in ipairs({"", 0, 0, {}, {}}) do row[#row + 1] = value end
                return row
            end
            function Answer(kind, key) return kind == 8 and monsters[key] or nil end)");
        PlinthConfigLookup::SetConfigSource(scripts.Function("Answer"));
        MonsterModel::Release();
    }
    ~MonsterRows() {
        PlinthConfigLookup::SetConfigSource({});
        MonsterModel::Release();
    }
    void Set(int id, const std::string& fields) { scripts_.Run(fmt::format("monsters[{}] = Row({})", id, fields)); }
};

}  // namespace client
