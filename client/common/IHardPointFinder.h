// Who knows the named places of a model: where parts and effects hang, and the bones that skins are bound to.
#pragma once

#include "client/Common.h"

namespace engine {
class Transform;
}

namespace client {

class IHardPointFinder {
public:
    // False, and no node, when there is none.
    virtual bool FindNode(const std::string& name, Transform*& node, bool findAll, bool logError) = 0;
    virtual bool FindBone(const std::string& name, Transform*& node, bool findAll, bool logError) = 0;

protected:
    ~IHardPointFinder() = default;
};

}  // namespace client
