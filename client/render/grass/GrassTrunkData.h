// A clump of a map's grass: a sphere around many plants, which are shown and thinned out together.
//
//     std::vector<GrassTrunkData> trunks = GrassTrunkData::Read(clusters->bytes());
#pragma once

#include "client/Common.h"
#include "engine/files/BinaryReader.h"
#include "engine/math/Matrix4.h"
#include "engine/math/Shapes.h"

namespace client {

// A plant on its way into the file.
struct BoundingSphereTransform {
    Vec3 pos;
    Vec3 scale = Vec3::one;
    Quat rot;
    uint8_t index = 0;  // the kind of plant
};

struct BoundingSphereData {
    Bounds bounds;
    std::vector<BoundingSphereTransform> children;

    float radius() const { return std::max({bounds.extents.x, bounds.extents.y, bounds.extents.z}); }
};

class IGrassSystem;

class GrassTrunkData {
public:
    // What the culling system says of it.
    IGrassSystem* owner = nullptr;
    bool isVisible = false;
    int currentDistanceIndex = 0;  // its band, which is its level of detail

    int childCount = 0;  // the lists may be longer: they are kept for reuse
    std::vector<uint8_t> m_GrassType;
    std::vector<Matrix4> m_GrassMatrix;  // from a plant to the world
    Vec3 centerPos;
    float radius() const { return m_BoundingSphereRadius; }
    void SetChildCount(int Count);

    // Throws PastTheEnd for a file that ends early.
    static std::vector<GrassTrunkData> Read(ByteView bytes);
    // Rotations are kept in whole degrees. Throws OutOfRange for more than 65,535 clumps, or plants in one.
    static Bytes Write(const std::vector<BoundingSphereData>& clumps);

private:
    void Read_Impl(BinaryReader& in);
    float m_BoundingSphereRadius = 0;
};

}  // namespace client
