#include "engine/files/Removing.h"

#include <gtest/gtest.h>

namespace engine {

TEST(Removing, ObstaclesAtAPathAreRemovedWithoutFollowingLinks) {
    ScratchFolder folder;
    const fs::path file = folder / "map/village.ab", letter = folder / "letters/a";
    WriteAtomically(letter, std::string_view("dear"));
    auto expectWay = [&] {
        MakeWayFor(file);
        WriteAtomically(file, std::string_view("x"));
        EXPECT_EQ(ReadTextFile(file), "x");
        EXPECT_EQ(ReadTextFile(letter), "dear");
    };
    expectWay();  // there is nothing to remove
    expectWay();
    fs::remove(file);
    fs::create_directories(file / "deep");
    fs::create_directory_symlink(folder / "letters", file / "deep/letters");
    expectWay();
    fs::remove_all(folder / "map");
    WriteAtomically(folder / "map", std::string_view("no folder"));
    expectWay();
    fs::remove_all(folder / "map");
    fs::create_symlink(folder / "nothing", folder / "map");
    expectWay();
}

}  // namespace engine
