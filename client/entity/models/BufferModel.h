// The tables of buffs. Scripts may write rows, too.
//
//     if (const buffconfig* row = BufferModel::Instance().GetBuffer(buff.id)) ...
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/tables/ActionTables.h"
#include "client/tables/BuffEffectTables.h"

namespace client {

class BufferModel : public Singleton<BufferModel> {
public:
    // Returns the row with its name and description from the scripts, or null if the buff is unknown.
    buffconfig* GetBuffer(int id);
    static const buff_effect_extra_prop* GetEffectExtraProp(int effectType);
    // Mask of the conditions that no buff causes. They are kept when a creature's buffs are evaluated again.
    static uint32_t buffEffect2AbnormalClearFlag();

    // Registers the tables that scripts may write, and lets lower modules look up buffs. Called once at start-up.
    void StartupApplication();
};

}  // namespace client
