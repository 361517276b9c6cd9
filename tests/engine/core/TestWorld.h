// A small world whose frames the test drives itself: `TestWorld world; world.Frame(0.02f);`
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"

namespace engine {

struct TestWorld : World {
    // Logged warnings, errors and exceptions. The test fails if any are left at its end.
    std::vector<std::string> complaints;

    TestWorld();
    ~TestWorld();
    // Returns the complaints so far and forgets them.
    std::vector<std::string> TakeComplaints() { return std::exchange(complaints, {}); }
    void Frames(int count, float seconds = 0.02f) {
        for (int i = 0; i < count; ++i) Frame(seconds);
    }

private:
    int listener_;
};

}  // namespace engine
