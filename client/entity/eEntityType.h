// Kinds of entities; the server and the data tables use the same numbers.
#pragma once

#include "client/Common.h"

namespace client {

enum eEntityType : int32_t {
    TYPE_UIACTORPLAYER = -1000,  // a figure in a window, never in the world
    TYPE_NONE = -1,
    TYPE_OTHER_PLAYER = 0,
    TYPE_MONSTER = 1,
    TYPE_NPC = 2,
    TYPE_ROTBOT = 3,
    TYPE_PET = 4,
    TYPE_OBJ = 5,
    TYPE_DROPBAG = 6,
    TYPE_TELEPORT = 9,
    TYPE_COLLECTABLE = 12,
    TYPE_HUMAN_MONSTER = 13,
    TYPE_SUMMON = 14,
    TYPE_DROPBAG_CLIENT = 15,
    TYPE_CLIENT_CREATRUE = 16,
    TYPE_OTHER_PLAYER_ROBOT = 16,
    TYPE_PET_ROBOT = 17,
    TYPE_NPC_ROBOT = 18,
    TYPE_MONSTER_ROBOT = 19,
    TYPE_MAIN_PLAYER = 20,
    TYPE_PLAYER_PET = 21,
    TYPE_PLAYER_FOLLOWER = 22,
    TYPE_FOLLOWER = 23,
    TYPE_MAX = 24
};

}  // namespace client
