// Component above an actor in a scene that provides additional nodes for attaching parts, such as places on a stage, a
// saddle or a throne.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"

namespace client {

class HPNodeConfig : public Component {
public:
    std::vector<Ref<Transform>> m_HPNodes;

    // Returns the node with this name, or null.
    Transform* Find(const std::string& name) const {
        for (const Ref<Transform>& node : m_HPNodes)
            if (node && node->name() == name) return node.get();
        return nullptr;
    }

    BOOST_DESCRIBE_CLASS(HPNodeConfig, (Component), (m_HPNodes), (), ())
};

}  // namespace client
