// A fixture that packs the sources of a game; Complaint() returns the error message that their author gets.
#pragma once

#include "engine/core/Errors.h"
#include "engine/files/Files.h"
#include "tests/engine/core/TestWorld.h"
#include "tools/packing/Packer.h"

namespace packing {

struct AuthorsTest : testing::Test {
    engine::TestWorld world;
    engine::ScratchFolder folder;

    void Source(const std::string& path, std::string_view text) {
        engine::WriteAtomically(folder / "source" / path, text);
    }
    std::string Complaint(const std::set<std::string>& ownComponents = {}) {
        try {
            Pack({.source = folder / "source",
                  .target = folder / "out",
                  .earlierList = {},
                  .ownComponents = ownComponents});
            return "none";
        } catch (const std::exception& error) {
            return error.what();
        }
    }
};

}  // namespace packing
