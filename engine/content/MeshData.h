// A mesh as plain arrays, as the packer writes it and the renderer reads it.
//
//     MeshData data = MeshData::Read(bytes, "Tree.mesh");
//     mesh->SetPositions(std::move(data.positions));
//
// Coordinates and winding are the engine's: left-handed, y up, triangles clockwise seen from the front, v from bottom
// to top. Lists that a mesh doesn't use are empty, the others are as long as `positions`.
#pragma once

#include "engine/files/Bytes.h"
#include "engine/math/Color.h"
#include "engine/math/Shapes.h"

namespace engine {

struct MeshData {
    struct Part {  // a range of `indices` that is drawn with one material
        int firstIndex = 0, indexCount = 0;
        bool operator==(const Part&) const = default;
    };

    std::vector<Vec3> positions, normals;
    std::vector<Vec4> tangents;  // w: the direction of the bitangent
    std::vector<Color> colors;
    std::array<std::vector<Vec2>, 4> uvs;
    std::vector<Vec4> boneWeights, boneIndices;  // up to four bones for each vertex, as indices into `boneNames`
    std::vector<int> indices;                    // three for each triangle, for all parts one after the other
    std::vector<Part> parts;
    std::vector<Matrix4> bindPoses;  // for each bone, the matrix from the mesh's space to the bone's, in the bind pose
    std::vector<std::string> boneNames;
    Bounds bounds;
    // Levels of detail for greater distances: see MeshDetail::Simpler.
    struct Simpler;
    std::vector<Simpler> simpler;

    // Reads a mesh that `Write` has stored. Throws FormatError for inconsistent data, so that afterwards every index
    // and bone is valid.
    static MeshData Read(ByteView bytes, std::string_view name = "mesh");
    Bytes Write() const;
};

struct MeshData::Simpler {
    MeshData mesh;  // the simplified mesh; its own list `simpler` is empty
    float below = 0;
};

}  // namespace engine
