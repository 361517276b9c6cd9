// A clump of a map's grass: a bounding sphere around many plants that are culled and thinned out together.
//
//     std::vector<GrassTrunkData> trunks = GrassTrunkData::Read(clusters->bytes());
#pragma once

#include "client/Common.h"
#include "engine/files/BinaryReader.h"
#include "engine/math/Matrix4.h"
#include "engine/math/Shapes.h"

namespace client {

// A plant as it is written to the grass file.
struct BoundingSphereTransform {
    Vec3 pos;
    Vec3 scale = Vec3::one;
    Quat rot;
    uint8_t index = 0;  // index of the kind of plant
};

struct BoundingSphereData {
    Bounds bounds;
    std::vector<BoundingSphereTransform> children;

    float radius() const { return std::max({bounds.extents.x, bounds.extents.y, bounds.extents.z}); }
};

class IGrassSystem;

class GrassTrunkData {
public:
    // Set by the culling system.
    IGrassSystem* owner = nullptr;
    bool isVisible = false;
    int currentDistanceIndex = 0;  // index of the distance band, which is also the level of detail

    // number of valid entries in the lists below, which may be longer, because their memory is reused
    int childCount = 0;
    std::vector<uint8_t> m_GrassType;
    std::vector<Matrix4> m_GrassMatrix;  // matrices from the plants' space to world space
    Vec3 centerPos;
    float radius() const { return m_BoundingSphereRadius; }
    void SetChildCount(int Count);

    // Returns the clumps of a grass file. Throws PastTheEnd if the data is truncated.
    static std::vector<GrassTrunkData> Read(ByteView bytes);
    // Returns the clumps in the file's format, with rotations in whole degrees. Throws OutOfRange if there are more
    // than 65,535 clumps, or plants in one clump.
    static Bytes Write(const std::vector<BoundingSphereData>& clumps);

private:
    void Read_Impl(BinaryReader& in);
    float m_BoundingSphereRadius = 0;
};

}  // namespace client
