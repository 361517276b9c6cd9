#include "engine/physics/MeshRays.h"

#include "engine/physics/BoxPairs.h"

namespace engine {
namespace {

using Float4 = BoxPairs::Float4;

struct TriangleHits : btTriangleRaycastCallback {
    btVector3 normal;
    TriangleHits(const btVector3& from, const btVector3& to)
        : btTriangleRaycastCallback(from, to, kF_FilterBackfaces) {}
    btScalar reportHit(const btVector3& hitNormal, btScalar fraction, int, int) override {
        normal = hitNormal;
        return fraction;
    }
};

// A mesh's vertices and triangles, read directly from the memory of the Bullet physics library.
struct Triangles {
    const unsigned char *corners = nullptr, *indices = nullptr;
    int cornerSize = 0, triangleSize = 0;

    explicit Triangles(const btStridingMeshInterface& mesh) {
        int cornerCount, triangleCount;
        PHY_ScalarType cornerType, indexType;
        mesh.getLockedReadOnlyVertexIndexBase(&corners, cornerCount, cornerType, cornerSize, &indices, triangleSize,
                                              triangleCount, indexType);
    }
    void Test(int triangle, TriangleHits& hits) const {
        const int* corner = reinterpret_cast<const int*>(indices + ptrdiff_t(triangle) * triangleSize);
        btVector3 places[3];
        for (int i = 0; i < 3; ++i) {
            const float* place = reinterpret_cast<const float*>(corners + ptrdiff_t(corner[i]) * cornerSize);
            places[i] = {place[0], place[1], place[2]};
        }
        hits.processTriangle(places, 0, triangle);
    }
};

// Walks the search tree of a mesh, the nearest boxes first, and leaves out those behind a hit. Bullet's own search
// examines all boxes along the ray, which takes almost twice as long for rays along the ground. The boxes are stored as
// whole numbers, so the ray is converted to these once, instead of each box to world units.
class Walk {
public:
    Walk(const btQuantizedBvh& tree, TriangleHits& hits)
        : nodes_(&const_cast<btQuantizedBvh&>(tree).getQuantizedNodeArray()[0]),
          hits_(hits),
          pairs_(Pairs(tree, hits.m_from, hits.m_to)) {}

    void Go(const Triangles& triangles) {
        struct Place {
            const btQuantizedBvhNode* node;
            float enter;
        };
        std::array<Place, 128> ahead;
        size_t count = 0;
        const btQuantizedBvhNode* node = nodes_;
        while (true) {
            while (!node->isLeafNode()) [[likely]] {
                const btQuantizedBvhNode* left = node + 1;
                const btQuantizedBvhNode* right = left + (left->isLeafNode() ? 1 : left->getEscapeIndex());
                const BoxPairs::Passes passes = pairs_.Test(Low(*left), High(*left), Low(*right), High(*right));
                const bool isLeft = passes.Reaches(0, hits_.m_hitFraction),
                           isRight = passes.Reaches(1, hits_.m_hitFraction);
                if (isLeft && isRight) {
                    const bool isRightNearer = passes.enter[1] < passes.enter[0];
                    ahead[count++] = {isRightNearer ? left : right, passes.enter[isRightNearer ? 0 : 1]};
                    node = isRightNearer ? right : left;
                } else if (isLeft || isRight) [[likely]] {
                    node = isLeft ? left : right;
                } else {
                    node = nullptr;
                    break;
                }
            }
            if (node) triangles.Test(node->getTriangleIndex(), hits_);
            do {
                if (count == 0) return;
                node = ahead[--count].node;
            } while (ahead[count].enter > hits_.m_hitFraction);
        }
    }

private:
    static Float4 Low(const btQuantizedBvhNode& node) {
        return {float(node.m_quantizedAabbMin[0]), float(node.m_quantizedAabbMin[1]),
                float(node.m_quantizedAabbMin[2])};
    }
    static Float4 High(const btQuantizedBvhNode& node) {
        return {float(node.m_quantizedAabbMax[0]), float(node.m_quantizedAabbMax[1]),
                float(node.m_quantizedAabbMax[2])};
    }
    static BoxPairs Pairs(const btQuantizedBvh& tree, const btVector3& from, const btVector3& to) {
        const unsigned short zero[3] = {0, 0, 0}, most[3] = {65535, 65535, 65535};
        const btVector3 low = tree.unQuantize(zero), size = (tree.unQuantize(most) - low) / 65535;
        return BoxPairs(FromBullet((from - low) / size), InverseOf(FromBullet((to - from) / size)));
    }

    const btQuantizedBvhNode* nodes_;
    TriangleHits& hits_;
    BoxPairs pairs_;
};

}  // namespace

// Casts only the piece of the ray that is inside the mesh's box.
bool EnterMesh(const btScaledBvhTriangleMeshShape& shape, const Vec3& origin, const Vec3& direction, float length,
               SurfaceHit& hit) {
    btVector3 low, high;
    shape.getAabb(btTransform::getIdentity(), low, high);
    const Vec3 edge{0.01f, 0.01f, 0.01f};
    float enter, leave;
    if (!PassesBox(FromBullet(low) - edge, FromBullet(high) + edge, origin, InverseOf(direction), enter, leave))
        return false;
    enter = std::max(enter, 0.0f);
    leave = std::min(leave, length);
    if (enter > leave) return false;
    const btVector3& scale = shape.getLocalScaling();
    TriangleHits hits(ToBullet(origin + direction * enter) / scale, ToBullet(origin + direction * leave) / scale);
    auto& mesh = const_cast<btBvhTriangleMeshShape&>(*shape.getChildShape());
    Walk(*mesh.getOptimizedBvh(), hits).Go(Triangles(*mesh.getMeshInterface()));
    if (hits.m_hitFraction >= 1) return false;
    hit = {enter + hits.m_hitFraction * (leave - enter), FromBullet(hits.normal / scale).normalized()};
    return true;
}

}  // namespace engine
