// What every file of the client sees: the engine's names without a prefix.
#pragma once

#include "engine/Common.h"

namespace engine {}
namespace client {
using namespace engine;
}
