#include "engine/content/MeshData.h"

#include <gtest/gtest.h>

#include "engine/core/Errors.h"

namespace engine {
namespace {

MeshData Triangle() {
    MeshData data;
    data.positions = {{0, 0, 0}, {0, 1, 0}, {1, 1, 0}};
    data.uvs[1] = {{0, 0}, {0, 1}, {1, 1}};
    data.boneWeights.assign(3, {1, 0, 0, 0});
    data.boneIndices.assign(3, {1, 0, 0, 0});
    data.indices = {0, 1, 2};
    data.parts = {{0, 3}};
    data.bindPoses.resize(2);
    data.bindPoses[1] = Matrix4::Translation({1, 2, 3});
    data.boneNames = {"root", "arm"};
    data.bounds = Bounds::MinMax({0, 0, 0}, {1, 1, 0});
    return data;
}

TEST(MeshDataTest, MeshDataIsReadBackAsWritten) {
    MeshData data = Triangle();
    data.simpler.push_back({Triangle(), 0.1f});
    data.simpler.push_back({Triangle(), 0.02f});
    const MeshData read = MeshData::Read(data.Write());
    EXPECT_EQ(read.positions, data.positions);
    EXPECT_TRUE(read.normals.empty());
    EXPECT_EQ(read.uvs[1], data.uvs[1]);
    EXPECT_EQ(read.indices, data.indices);
    EXPECT_EQ(read.parts, data.parts);
    EXPECT_EQ(read.bindPoses[1], data.bindPoses[1]);
    EXPECT_EQ(read.boneNames, data.boneNames);
    EXPECT_EQ(read.bounds, data.bounds);
    ASSERT_EQ(read.simpler.size(), 2u);
    EXPECT_EQ(read.simpler[1].below, 0.02f);
    EXPECT_EQ(read.simpler[1].mesh.positions, data.positions);
}

TEST(MeshDataTest, InconsistentOrTruncatedMeshDataIsRefused) {
    auto refused = [](auto change) {
        MeshData data = Triangle();
        change(data);
        EXPECT_THROW(MeshData::Read(data.Write()), FormatError);
    };
    refused([](MeshData& data) { data.indices[1] = 3; });
    refused([](MeshData& data) { data.normals.resize(2); });
    refused([](MeshData& data) { data.parts[0].indexCount = 4; });
    refused([](MeshData& data) { data.parts[0].firstIndex = 0x7fffffff; });
    refused([](MeshData& data) { data.boneIndices[0].y = 2; });
    refused([](MeshData& data) { data.boneIndices[0].y = std::nanf(""); });
    Bytes cut = Triangle().Write();
    cut.resize(cut.size() - 5);
    EXPECT_THROW(MeshData::Read(cut), Failure);
}

}  // namespace
}  // namespace engine
