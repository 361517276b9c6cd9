/*
 * Start() creates the octree before it starts the endless sequence, because DropBalls() uses the
 * optional without checking it.
 */
#include "client/common/components/OctreeDemo.h"

#include "engine/core/Transform.h"
#include "engine/math/Random.h"
#include "engine/render/ShapeObject.h"

namespace client {

void OctreeDemo::Start() {
    m_BoundsOctree.emplace(10, transform().position(), 1, 1.25f);
    StartSequence(DropBalls());
}

Sequence OctreeDemo::DropBalls() {
    Random& random = Random::Shared();
    for (;;) {
        int x = random.Range(-20, 20), y = random.Range(-20, 20), z = random.Range(-20, 20);
        SceneObject& ball = CreateShape(ShapeKind::Sphere);
        ball.SetName(fmt::format("({}, {}, {})", x, y, z));
        ball.transform().SetPosition(Vec3(x, y, z));
        // The box has side 1 and is centred on the ball: a ball at x = 3 covers 2.5 to 3.5.
        m_BoundsOctree->Add(&ball, Bounds::FromSize(ball.transform().position(), Vec3::one));
        co_await Seconds(0.5f);
    }
}

}  // namespace client
