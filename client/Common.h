// Included by every file of the client: makes the engine's names available without a prefix.
#pragma once

#include "engine/Common.h"

namespace engine {}
namespace client {
using namespace engine;
}

// Defines a component without behaviour: it only marks its object, or content contains it but the client doesn't use
// it.
#define MARKER(Name)                                        \
    class Name : public Component {                         \
        BOOST_DESCRIBE_CLASS(Name, (Component), (), (), ()) \
    };
