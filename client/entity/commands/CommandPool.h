// Pools of unused commands, one for each type.
//
//     CommandHolder<JumpCommand> jump = CommandPool::Spawn<JumpCommand>();
#pragma once

#include "client/entity/commands/Command.h"

namespace client {

class CommandPool {
public:
    template <class T>
    static CommandHolder<T> Spawn() {
        CommandHolder<T> command(ObjectPoolDictionaryUtils::Get<T>(m_Pools, int(T::Type), OnRecycle).release());
        command->guid = ++s_guid;
        return command;
    }
    static void Despawn(std::unique_ptr<Command> command);
    static int guid() { return s_guid; }
    static int countActive();

private:
    static inline const std::function<void(Command&)> OnRecycle = [](Command& command) { command.Reset(); };
    static inline ObjectPoolDictionaryUtils::Cache<int, Command> m_Pools;
    static inline int s_guid = 0;
};

}  // namespace client
