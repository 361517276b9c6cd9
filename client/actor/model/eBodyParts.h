// The parts of a model that can be equipped. The names are the keys of slots and tables.
#pragma once

#include "client/Common.h"

namespace client {

// BODY is the main model; COMMON stands for numbered extras ("COMMON_0").
BOOST_DEFINE_FIXED_ENUM_CLASS(eBodyParts, int32_t, BODY, HP_FACE, HP_HAIR, HP_HAT, HP_LH, HP_RH, HP_WING, COMMON,
                              HP_PELVIS, HP_HEAD, HP_BACK, HP_LFOREARM, HP_RFOREARM, HP_ARMOR, HP_MASK, HP_NECKLACE,
                              HP_LBRACELET, HP_RBRACELET, HP_LRING, HP_RRING, HP_BRACELET_WaiGuan, HP_CLOAK,
                              HP_SHENGLONGLOOKS, HP_MISFIRE, RESERV7, RESERV8, RESERV9, HP_RESERV_027, HP_RESERV_028,
                              HP_RESERV_029, HP_RESERV_030, HP_RESERV_031, HP_RESERV_032, HP_RESERV_033, HP_RESERV_034,
                              HP_RESERV_035, HP_RESERV_036, HP_RESERV_037, HP_RESERV_038, HP_RESERV_039, HP_RESERV_040,
                              HP_RESERV_041, HP_RESERV_042, HP_RESERV_043, HP_RESERV_044, HP_RESERV_045, UNKNOWN, MAX)

}  // namespace client
