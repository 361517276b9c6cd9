// Demonstrates a growing octree: every half second, creates a ball at a random position and stores it.
#pragma once

#include "client/common/BoundsOctree.h"
#include "engine/core/SceneObject.h"

namespace client {

class OctreeDemo : public Component {
public:
    std::optional<BoundsOctree<Ref<SceneObject>>> m_BoundsOctree;

    void Start() override;

    BOOST_DESCRIBE_CLASS(OctreeDemo, (Component), (), (), ())

private:
    Sequence DropBalls();
};

}  // namespace client
