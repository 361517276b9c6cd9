// Free nodes by their kinds. Every node of every graph comes from here and goes back when its `ActionPtr` goes.
#pragma once

#include "client/action/Action.h"

namespace client {

class ActionPool {
public:
    // None for a kind without a class. A node's variables are where its record says; without one it has none.
    static ActionPtr Alloc(ActionType type, ActionDataPtr data = nullptr);
    template <class T>
    static std::unique_ptr<T, ReturnAction> Alloc(ActionType type) {
        return std::unique_ptr<T, ReturnAction>(static_cast<T*>(Alloc(type).release()));
    }
    // With all below it.
    static void Free(Action* node);
    static int countInactive();

private:
    static std::vector<std::unique_ptr<Action>>& FreeNodes(ActionType type);
};

}  // namespace client
