#include "client/action/ActionPool.h"

#include "client/action/ActionKind.h"

namespace client {
namespace {

using Stack = std::vector<std::unique_ptr<Action>>;

// Returns the unused nodes of each type. They are never destroyed, because nodes may be returned until the program
// ends.
std::array<Stack, ActionTypeCount>& Stacks() {
    static auto& stacks = *new std::array<Stack, ActionTypeCount>;
    return stacks;
}

}  // namespace

ActionPtr ActionPool::Alloc(ActionType type, ActionDataPtr data) {
    const ActionKind* kind = ActionKind::Find(type);
    if (!kind) return nullptr;
    ActionPtr node;
    if (Stack& free = FreeNodes(type); free.empty()) {
        node.reset(kind->make().release());
        node->m_Type = type;
    } else {
        node.reset(free.back().release());
        free.pop_back();
    }
    node->m_Data = std::move(data);
    int index = 0;
    for (const ActionKind::Variable& variable : kind->variables)
        static_cast<AnyActionVariable*>(ActionKind::At(*node, variable.offset))->Bind(*node, index++);
    return node;
}

void ActionPool::Free(Action* node) {
    node->TakeApart();
    node->OnReset();
    node->m_Data = nullptr;
    FreeNodes(node->m_Type).emplace_back(node);
}

int ActionPool::countInactive() {
    int count = 0;
    for (const Stack& stack : Stacks()) count += int(stack.size());
    return count;
}

Stack& ActionPool::FreeNodes(ActionType type) {
    return Stacks()[size_t(type)];
}

}  // namespace client
