#include "client/common/PathRunner.h"
#include "client/files/DataLoader.h"
#include "engine/core/Errors.h"
#include "engine/files/Files.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

PathInfomation Square() {
    PathInfomation path;
    path.id = 12;
    path.name = std::string(300, 'n');
    path.distance = 40;
    for (Vec3 corner : {Vec3{0, 0, 0}, Vec3{10, 0, 0}, Vec3{10, 0, 10}, Vec3{0, 0, 10}})
        path.points.push_back({corner, 1});
    return path;
}

}  // namespace

TEST(PathRunner, PositionsFollowOpenAndClosedPaths) {
    const PathInfomation path = Square();
    using enum PathRunner::Interpolation;
    struct Case {
        bool looped;
        PathRunner::Interpolation kind;
        float percentage;
        Vec3 wanted;
    };
    for (const Case& c : std::initializer_list<Case>{{false, Linear, 0.5f, {10, 0, 5}},
                                                     {false, Linear, 1, {0, 0, 10}},
                                                     {false, Linear, 7, {0, 0, 10}},
                                                     {false, Linear, NAN, {0, 0, 0}},
                                                     {true, Linear, 1, {0, 0, 0}},
                                                     {true, Linear, 1.25f, {10, 0, 0}},
                                                     {true, Linear, -0.25f, {0, 0, 10}},
                                                     {true, Linear, 0.99f, {0, 0, 0.4f}},
                                                     {true, SmoothStep, 0.0625f, {1.5625f, 0, 0}},
                                                     {true, CatmullRom, 0.125f, {5, 0, -1.25f}}}) {
        Vec3 place = PathRunner(path, c.looped, c.kind).GetPathPosition(c.percentage);
        EXPECT_LT(Distance(place, c.wanted), 1e-3f)
            << c.percentage << " looped " << c.looped << " kind " << int(c.kind);
    }
}

TEST(PathInfomation, PathFilesAreReadBackAndDamagedOnesRejected) {
    TestWorld world;
    ScratchFolder folder;
    bool fromBundle = std::exchange(DataLoader::loadFromBundle, false);
    std::string root = folder.path().string(), file = root + "/paths.bytes";
    PathInfomation::SaveToFile(file, {{3, Square()}, {4, {}}});
    auto paths = PathInfomation::CreateFromFile(root, "paths.bytes");
    ASSERT_TRUE(paths);
    EXPECT_EQ((*paths)[3].name, Square().name);
    EXPECT_EQ((*paths)[3].points[2].position, Vec3(10, 0, 10));
    EXPECT_TRUE((*paths)[4].points.empty());

    Bytes whole = ReadFile(file), broken = whole;
    broken.push_back(0);
    WriteAtomically(file, broken);
    EXPECT_FALSE(PathInfomation::CreateFromFile(root, "paths.bytes"));
    broken = whole;
    broken[0] = 1;
    WriteAtomically(file, broken);
    EXPECT_FALSE(PathInfomation::CreateFromFile(root, "paths.bytes"));
    broken = whole;
    broken.resize(broken.size() / 2);
    WriteAtomically(file, broken);
    EXPECT_THROW(PathInfomation::CreateFromFile(root, "paths.bytes"), PastTheEnd);
    EXPECT_EQ(world.TakeComplaints().size(), 2u);
    DataLoader::loadFromBundle = fromBundle;
}

}  // namespace client
