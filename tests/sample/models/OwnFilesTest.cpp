// Generated files leave alone what the author of the content has made himself.
#include "sample/models/Models.h"
#include "tests/engine/core/TestWorld.h"

namespace sample {
namespace {

using namespace engine;

TEST(OwnFilesTest, GeneratedFilesReplaceNoneOfTheAuthors) {
    ScratchFolder wolf;
    for (const char* own : {"howl.ogg", "Moon.JPG", "Run.data.json"}) WriteAtomically(wolf / own, "the author's");
    for (const char* made : {"Howl.wav", "Moon.png", "Run.data.json", "Howl.png", "Run.mesh"})
        WriteGenerated(wolf / made, "generated");
    EXPECT_EQ(ReadTextFile(wolf / "Run.data.json"), "the author's");
    for (const char* left : {"Howl.wav", "Moon.png"}) EXPECT_FALSE(fs::exists(wolf / left)) << left;
    for (const char* made : {"Howl.png", "Run.mesh"}) EXPECT_TRUE(fs::exists(wolf / made)) << made;
}

}  // namespace
}  // namespace sample
