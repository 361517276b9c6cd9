// The layers of the interface, each a bit. Scripts and stored cut-scenes contain these numbers.
#pragma once

#include "client/Common.h"

namespace client {

enum class GUIWindowType : int32_t {
    None = -1,  // despite the name, every bit
    DefaultCanvas = 1,
    HUDFlow = 2,
    HUDName = 4,
    SceneUI = 8,
    BottomUI = 16,
    WindowUI = 32,
    DialogUI = 64,
    TopUI = 128,
    SystemTipUI = 256,
    OverLayerUI = 512,
    ModelAndUI3D = 1024,
    UICamera = 2048,
    UISystemMsgTip = 4096,
    BottomMsgTip = 8192,
    TaskUI = 16384,
    UIBottomCamera = 32768,
    UITopCamera = 65536,
    UpFightTip = 131072,
    ResultUI = 262144,
    ItemTip = 524288
};
BOOST_DESCRIBE_ENUM(GUIWindowType, None, DefaultCanvas, HUDFlow, HUDName, SceneUI, BottomUI, WindowUI, DialogUI, TopUI,
                    SystemTipUI, OverLayerUI, ModelAndUI3D, UICamera, UISystemMsgTip, BottomMsgTip, TaskUI,
                    UIBottomCamera, UITopCamera, UpFightTip, ResultUI, ItemTip)

}  // namespace client
