// How many objects of each pool somebody has now.
#pragma once

#include "client/Common.h"

namespace client {

std::map<std::string, int> PooledObjectsInUse();  // ObjectPool.cpp

}  // namespace client
