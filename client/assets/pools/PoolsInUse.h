// Counts, for each pool, the objects that are in use.
#pragma once

#include "client/Common.h"

namespace client {

std::map<std::string, int> PooledObjectsInUse();  // defined in ObjectPool.cpp

}  // namespace client
