// The pool of unused nodes, by type. All nodes of all graphs are taken from here and return when their `ActionPtr` is
// destroyed.
#pragma once

#include "client/action/Action.h"

namespace client {

class ActionPool {
public:
    // Takes a node from the pool, or creates one. Returns null if no class is registered for the type. Without `data`,
    // the node's variables can't be used.
    static ActionPtr Alloc(ActionType type, ActionDataPtr data = nullptr);
    template <class T>
    static std::unique_ptr<T, ReturnAction> Alloc(ActionType type) {
        return std::unique_ptr<T, ReturnAction>(static_cast<T*>(Alloc(type).release()));
    }
    // Puts the node and all its children back into the pool.
    static void Free(Action* node);
    static int countInactive();

private:
    static std::vector<std::unique_ptr<Action>>& FreeNodes(ActionType type);
};

}  // namespace client
