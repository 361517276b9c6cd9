// A mesh as plain arrays, on its way from the packer to the drawing device.
//
//     MeshData data = MeshData::Read(bytes, "Tree.mesh");
//     mesh->SetPositions(std::move(data.positions));
//
// Space and winding are the engine's: left-handed, y up, triangles clockwise from their front, v from the bottom up.
// Lists that a mesh doesn't have are empty, the others as long as `positions`.
#pragma once

#include "engine/files/Bytes.h"
#include "engine/math/Color.h"
#include "engine/math/Shapes.h"

namespace engine {

struct MeshData {
    struct Part {  // one material each
        int firstIndex = 0, indexCount = 0;
        bool operator==(const Part&) const = default;
    };

    std::vector<Vec3> positions, normals;
    std::vector<Vec4> tangents;  // w: which way the bitangent points
    std::vector<Color> colors;
    std::array<std::vector<Vec2>, 4> uvs;
    std::vector<Vec4> boneWeights, boneIndices;  // up to four bones for each corner; their places in `boneNames`
    std::vector<int> indices;                    // of all parts, three for each triangle
    std::vector<Part> parts;
    std::vector<Matrix4> bindPoses;  // from the mesh to each bone, in the pose it was built in
    std::vector<std::string> boneNames;
    Bounds bounds;
    // What it looks like from farther away: see Mesh::Simpler.
    struct Simpler;
    std::vector<Simpler> simpler;

    // Throws FormatError for bytes that don't fit together: every index and bone is then inside its list.
    static MeshData Read(ByteView bytes, std::string_view name = "mesh");
    Bytes Write() const;
};

struct MeshData::Simpler {
    MeshData mesh;  // without simpler ones of its own
    float below = 0;
};

}  // namespace engine
