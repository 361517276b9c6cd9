// Finds named nodes of a model: attachment points for parts and effects, and the bones that skinned meshes are bound
// to.
#pragma once

#include "client/Common.h"

namespace engine {
class Transform;
}

namespace client {

class IHardPointFinder {
public:
    // Find a node or a bone by its name and store it in `node`. Return false if there is none.
    virtual bool FindNode(const std::string& name, Transform*& node, bool findAll, bool logError) = 0;
    virtual bool FindBone(const std::string& name, Transform*& node, bool findAll, bool logError) = 0;

protected:
    ~IHardPointFinder() = default;
};

}  // namespace client
