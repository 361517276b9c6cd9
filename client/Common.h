// What every file of the client sees: the engine's names without a prefix.
#pragma once

#include "engine/Common.h"

namespace engine {}
namespace client {
using namespace engine;
}

// A component that only marks its object, or that content names and the game doesn't read.
#define MARKER(Name)                                        \
    class Name : public Component {                         \
        BOOST_DESCRIBE_CLASS(Name, (Component), (), (), ()) \
    };
