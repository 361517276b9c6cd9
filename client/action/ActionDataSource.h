// A graph as its file has it. It is read once; many live graphs are made from it.
//
//     std::shared_ptr<ActionDataSource> slash = ActionDataSource::Read(bytes, "slash");
//     ActionPtr root = slash->Create();
//
// A file: the number of default values of the run's slots, each slot's key with its value; the root node with all below
// it; a number that nobody reads; the asset's id.
#pragma once

#include "client/action/Action.h"
#include "engine/files/Bytes.h"

namespace client {

class ActionDataSource {
public:
    std::string name, assetInstanceID;
    ActionSlots defaultSharedValues;
    ActionDataPtr rootData = new ActionData;

    // Throws FormatError, PastTheEnd or DuplicateKey with the graph's name for a damaged file.
    static std::shared_ptr<ActionDataSource> Read(ByteView bytes, std::string name);

    // A new tree of nodes. What can't be built becomes an `Idle` node, with a word in the log; its neighbours are as
    // they should be.
    ActionPtr Create() const { return CreateAction(*rootData); }

private:
    ActionPtr CreateAction(ActionData& data) const;
    ActionPtr Build(ActionData& data) const;
};

}  // namespace client
