// Included by every file of the client: makes the engine's names available without a prefix.
#pragma once

#include "engine/Common.h"

namespace engine {}
namespace client {
using namespace engine;
}

// Defines a component without behaviour. It either marks its object, or it occurs in content but has no function in the
// client.
#define MARKER(Name)                                        \
    class Name : public Component {                         \
        BOOST_DESCRIBE_CLASS(Name, (Component), (), (), ()) \
    };
