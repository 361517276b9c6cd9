// It has moved. This file goes as soon as nobody asks here any more.
#pragma once

#include "client/frame/contracts/IGameEntityPtr.h"
