// An action graph as read from its file. Any number of runnable graphs can be created from it.
//
//     std::shared_ptr<ActionDataSource> slash = ActionDataSource::Read(bytes, "slash");
//     ActionPtr root = slash->Create();
//
// File format: the number of default values for shared variables, the slot and value of each; the root node with all
// its children; an unused number; the id of the asset.
#pragma once

#include "client/action/Action.h"
#include "engine/files/Bytes.h"

namespace client {

class ActionDataSource {
public:
    std::string name, assetInstanceID;
    ActionSlots defaultSharedValues;
    ActionDataPtr rootData = new ActionData;

    // Reads a graph from its file. Throws FormatError, PastTheEnd or DuplicateKey, with the graph's name, if the file
    // is damaged.
    static std::shared_ptr<ActionDataSource> Read(ByteView bytes, std::string name);

    // Creates a new tree of nodes. A node that can't be created is logged and replaced by an `Idle` node; the other
    // nodes aren't affected.
    ActionPtr Create() const { return CreateAction(*rootData); }

private:
    ActionPtr CreateAction(ActionData& data) const;
    ActionPtr Build(ActionData& data) const;
};

}  // namespace client
