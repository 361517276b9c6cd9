// The tables of buffs, in which scripts may write rows, too.
//
//     if (const buffconfig* row = BufferModel::Instance().GetBuffer(buff.id)) ...
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/tables/ActionTables.h"
#include "client/tables/BuffEffectTables.h"

namespace client {

class BufferModel : public Singleton<BufferModel> {
public:
    // With its name and description from the scripts. None for an unknown buff.
    buffconfig* GetBuffer(int id);
    static const buff_effect_extra_prop* GetEffectExtraProp(int effectType);
    // What a creature keeps of its conditions when its buffs are looked at anew: all that no buff causes.
    static uint32_t buffEffect2AbnormalClearFlag();

    // Takes the scripts' rows, and answers those below who ask for buffs; at start-up.
    void StartupApplication();
};

}  // namespace client
