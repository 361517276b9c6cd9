// The slots for variables that all nodes of a run share. The first letter gives the type of a slot: Bool, Float, Game
// object, Long, list (M), iNteger, String, Vector. Files and tables omit this prefix: "#MOVETO" is `V_MOVETO`.
//
//     runner.SetSharedVariable(V_MOVETO, target);
//     runner.SetSharedVariable(ActionDefine::GetSharedVariablesIndex("#WAIT"), 2.0f);
#pragma once

#include "client/Common.h"

namespace client {

BOOST_DEFINE_FIXED_ENUM(
    ActionSharedVariables, int32_t, V_MOVETO, B_ISMOVE, B_ISDETECTGROUND, N_ENDMOVEDIR, B_ISMOVETOWARD, B_PLAY_END_ACT,
    S_DESTROYWIN, S_MSGSHOW, S_MSGHIDE, N_DUSTID, V_HITPOS, V_STARTPOS, F_WAIT, F_TIMEOUT, B_BREAK_CHARGE, B_END_CHARGE,
    B_BREAK_CHANNEL, N_SWITCH, B_CAST, N_DIR, N_EFFID, N_CAMERAID, L_EFFECTHANDLE, N_TRAIN_ID0, N_TRAIN_ID1,
    N_TRAIN_ID2, N_TRAIN_ID3, N_TRAIN_ID4, N_TRAIN_STATION_ID0, N_TRAIN_STATION_ID1, N_TRAIN_STATION_ID2,
    N_TRAIN_STATION_ID3, N_TRAIN_STATION_ID4, N_ANIM0, N_ANIM1, N_ANIM2, N_ANIM3, N_ANIM4, N_ANIM5, N_ANIM6, N_ANIM7,
    N_ANIM8, N_ANIM9, N_EFF0, N_EFF1, N_EFF2, N_EFF3, N_EFF4, N_EFF5, N_EFF6, N_EFF7, N_EFF8, N_EFF9, F_DELAY0,
    F_DELAY1, F_DELAY2, F_DELAY3, F_DELAY4, F_DELAY5, F_DELAY6, F_DELAY7, F_DELAY8, F_DELAY9, N_N0, N_N1, N_N2, N_N3,
    N_N4, N_N5, N_N6, N_N7, N_N8, N_N9, S_S0, S_S1, S_S2, S_S3, S_S4, S_S5, S_S6, S_S7, S_S8, S_S9, F_F0, F_F1, F_F2,
    F_F3, F_F4, F_F5, F_F6, F_F7, F_F8, F_F9, N_RUNNING_EFFECT0, N_RUNNING_EFFECT1, N_RUNNING_EFFECT2,
    N_RUNNING_EFFECT3, N_RUNNING_EFFECT4, N_RUNNING_EFFECT5, N_RUNNING_EFFECT6, N_RUNNING_EFFECT7, N_RUNNING_EFFECT8,
    N_RUNNING_EFFECT9, N_COUNT0, N_COUNT1, N_COUNT2, N_COUNT3, N_COUNT4, N_INDEX0, N_INDEX1, N_INDEX2, N_INDEX3,
    N_INDEX4, S_NAME0, S_NAME1, S_NAME2, S_NAME3, S_NAME4, S_TAG0, S_TAG1, S_TAG2, S_TAG3, S_TAG4, N_ID0, N_ID1, N_ID2,
    N_ID3, N_ID4, L_HANDLE0, L_HANDLE1, L_HANDLE2, L_HANDLE3, L_HANDLE4, N_TMP_ANIM0, N_TMP_ANIM1, N_TMP_ANIM2,
    N_TMP_ANIM3, N_TMP_ANIM4, N_TMP_ANIM5, N_TMP_ANIM6, N_TMP_ANIM7, N_TMP_ANIM8, N_TMP_ANIM9, N_TMP_EFF0, N_TMP_EFF1,
    N_TMP_EFF2, N_TMP_EFF3, N_TMP_EFF4, N_TMP_EFF5, N_TMP_EFF6, N_TMP_EFF7, N_TMP_EFF8, N_TMP_EFF9, F_TMP_DELAY0,
    F_TMP_DELAY1, F_TMP_DELAY2, F_TMP_DELAY3, F_TMP_DELAY4, F_TMP_DELAY5, F_TMP_DELAY6, F_TMP_DELAY7, F_TMP_DELAY8,
    F_TMP_DELAY9, N_POSEID, F_SWITCHTIME, M_POSEIDS, B_RANDOMPOSE, F_MOVESPEED, S_CHANNEL_EFFECT0, S_CHANNEL_EFFECT1,
    S_CHANNEL_EFFECT2, S_CHANNEL_EFFECT3, S_CHANNEL_EFFECT4, G_STORE_VALUE0, G_STORE_VALUE1, G_STORE_VALUE2,
    G_STORE_VALUE3, G_STORE_VALUE4, G_STORE_VALUE5, G_STORE_VALUE6, G_STORE_VALUE7, G_STORE_VALUE8, G_STORE_VALUE9,
    G_INPUT_VALUE0, G_INPUT_VALUE1, G_INPUT_VALUE2, G_INPUT_VALUE3, G_INPUT_VALUE4, G_INPUT_VALUE5, G_INPUT_VALUE6,
    G_INPUT_VALUE7, G_INPUT_VALUE8, G_INPUT_VALUE9, B_ACTIVE0, B_ACTIVE1, B_ACTIVE2, B_ACTIVE3, N_RESET_CAMERA_POS_NOW,
    N_BEHAVIORID, B_ISRUSH, F_DURATION, N_SOUNDID, F_HEIGHT, S_EFFECTGUID, B_MASK_PLAYER, B_MASK_PLAYER_PET,
    N_EFFECT_HANDLE, N_SOUNDHANDLE, B_BUFF_END, B_BUFF_PLAYING)
static_assert(V_STARTPOS == 11 && N_N0 == 63 && F_F0 == 83 && F_SWITCHTIME == 164 && B_BUFF_PLAYING == 209);

struct ActionDefine {
    static constexpr int AnimatorIDLE = 0;  // the idle animation

    // The type of a value in a graph file.
    enum class TypeIndex : uint8_t {
        eTypeInt32 = 0,
        eTypeBool = 1,
        eTypeFloat = 2,
        eTypeString = 3,
        eTypeVector3 = 4,
        eTypeLong = 5,
        eTypeInt32List = 6,
        eTypeVector4 = 7,
        eTypeGameObject = 8,
        eTypeAnimationCurve = 9
    };
    BOOST_DESCRIBE_NESTED_ENUM(TypeIndex, eTypeInt32, eTypeBool, eTypeFloat, eTypeString, eTypeVector3, eTypeLong,
                               eTypeInt32List, eTypeVector4, eTypeGameObject, eTypeAnimationCurve)

    // Returns the slot of a variable, such as 0 for "#MOVETO". Throws KeyNotFound if there is no slot with this name.
    static int GetSharedVariablesIndex(std::string_view key);
    static const std::string& GetSharedVariablesName(int slot);
    static TypeIndex GetSharedVariablesType(int slot);
};

}  // namespace client
