// The channel numbers of the chat. Scripts define what most of them mean.
#pragma once

#include "client/Common.h"

namespace client {

// clang-format off
enum eChatChannel : int32_t {
    eSystem = 0, eWorld = 1, eTeam = 2, eGuild = 3, ePrivate = 4, eUniverse = 5, eMap = 6, eCountry = 7,
    eCurrentServer = 8, eChannelLianFu = 9, eChannel_10 = 10, eChannelZuDui = 11, eChannel_12 = 12,
    eChannel_13 = 13, eChannel_14 = 14, eChannel_15 = 15, eChannel_16 = 16, eChannel_17 = 17, eChannel_18 = 18,
    eChannel_19 = 19, eZhenYing = 20, eChannel_21 = 21, eChannel_22 = 22, eChannel_23 = 23, eChannel_24 = 24,
    eChannel_25 = 25, eChannel_26 = 26, eChannel_27 = 27, eChannel_28 = 28, eChannel_29 = 29, eChannel_30 = 30,
    eChannel_31 = 31, eChannel_32 = 32, eChannel_33 = 33, eChannel_34 = 34, eChannel_35 = 35, eChannel_36 = 36,
    eChannel_37 = 37, eChannel_38 = 38, eChannel_39 = 39, eChannel_40 = 40, eChannel_41 = 41, eChannel_42 = 42,
    eChannel_43 = 43, eChannel_44 = 44, eChannel_45 = 45, eChannel_46 = 46, eChannel_47 = 47, eChannel_48 = 48,
    eChannel_49 = 49, eChannel_50 = 50, eChannel_51 = 51, eChannel_52 = 52, eChannel_53 = 53, eChannel_54 = 54,
    eChannel_55 = 55, eChannel_56 = 56, eChannel_57 = 57, eChannel_58 = 58, eChannel_59 = 59, eChannel_60 = 60,
    eChannel_61 = 61, eChannel_62 = 62, eChannel_63 = 63, eChannel_64 = 64, eChannel_65 = 65, eChannel_66 = 66,
    eChannel_67 = 67, eChannel_68 = 68, eChannel_69 = 69, eChannel_70 = 70, eChannel_71 = 71, eChannel_72 = 72,
    eChannel_73 = 73, eChannel_74 = 74, eChannel_75 = 75, eChannel_76 = 76, eChannel_77 = 77, eChannel_78 = 78,
    eChannel_79 = 79, eChannel_80 = 80, eChannel_81 = 81, eChannel_82 = 82, eChannel_83 = 83, eChannel_84 = 84,
    eChannel_85 = 85, eChannel_86 = 86, eChannel_87 = 87, eChannel_88 = 88, eChannel_89 = 89, eChannel_90 = 90,
    eChannel_MAX = 91, eAll = 100
};
BOOST_DESCRIBE_ENUM(eChatChannel,
    eSystem, eWorld, eTeam, eGuild, ePrivate, eUniverse, eMap, eCountry, eCurrentServer, eChannelLianFu,
    eChannel_10, eChannelZuDui, eChannel_12, eChannel_13, eChannel_14, eChannel_15, eChannel_16, eChannel_17,
    eChannel_18, eChannel_19, eZhenYing, eChannel_21, eChannel_22, eChannel_23, eChannel_24, eChannel_25,
    eChannel_26, eChannel_27, eChannel_28, eChannel_29, eChannel_30, eChannel_31, eChannel_32, eChannel_33,
    eChannel_34, eChannel_35, eChannel_36, eChannel_37, eChannel_38, eChannel_39, eChannel_40, eChannel_41,
    eChannel_42, eChannel_43, eChannel_44, eChannel_45, eChannel_46, eChannel_47, eChannel_48, eChannel_49,
    eChannel_50, eChannel_51, eChannel_52, eChannel_53, eChannel_54, eChannel_55, eChannel_56, eChannel_57,
    eChannel_58, eChannel_59, eChannel_60, eChannel_61, eChannel_62, eChannel_63, eChannel_64, eChannel_65,
    eChannel_66, eChannel_67, eChannel_68, eChannel_69, eChannel_70, eChannel_71, eChannel_72, eChannel_73,
    eChannel_74, eChannel_75, eChannel_76, eChannel_77, eChannel_78, eChannel_79, eChannel_80, eChannel_81,
    eChannel_82, eChannel_83, eChannel_84, eChannel_85, eChannel_86, eChannel_87, eChannel_88, eChannel_89,
    eChannel_90, eChannel_MAX, eAll)
// clang-format on

}  // namespace client
