// Stands above an actor in a scene and offers it more hang points: places of a stage, a saddle, a throne.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"

namespace client {

class HPNodeConfig : public Component {
public:
    std::vector<Ref<Transform>> m_HPNodes;

    // By the node's name; none when there is no such node.
    Transform* Find(const std::string& name) const {
        for (const Ref<Transform>& node : m_HPNodes)
            if (node && node->name() == name) return node.get();
        return nullptr;
    }

    BOOST_DESCRIBE_CLASS(HPNodeConfig, (Component), (m_HPNodes), (), ())
};

}  // namespace client
