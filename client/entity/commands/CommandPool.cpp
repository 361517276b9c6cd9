#include "client/entity/commands/CommandPool.h"

namespace client {

void CommandPool::Despawn(std::unique_ptr<Command> command) {
    const int type = int(command->CommandType());
    ObjectPoolDictionaryUtils::Recycle(m_Pools, type, std::move(command));
}

int CommandPool::countActive() {
    int count = 0;
    for (const auto& [type, pool] : m_Pools) count += pool->countActive();
    return count;
}

}  // namespace client
