// A small world in one line; the test drives its frames.
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"

namespace engine {

struct TestWorld : World {
    // What was logged as a warning, an error or an exception; the test looks at it or it fails.
    std::vector<std::string> complaints;

    TestWorld();
    ~TestWorld();
    // The complaints so far, forgotten afterwards.
    std::vector<std::string> TakeComplaints() { return std::exchange(complaints, {}); }
    void Frames(int count, float seconds = 0.02f) {
        for (int i = 0; i < count; ++i) Frame(seconds);
    }

private:
    int listener_;
};

}  // namespace engine
