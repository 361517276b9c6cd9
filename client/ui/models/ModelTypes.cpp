#include "client/ui/UITypes.h"
#include "client/ui/models/BottomUICameraCtrl.h"
#include "client/ui/models/FollowCamera.h"
#include "client/ui/models/UI3DWorldToUIPosition.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

void RegisterModelTypes() {
    Register<BottomUICameraCtrl>("BottomUICameraCtrl");
    Register<CSGUI3DDisplayStandFollowCamera>("CSGUI3DDisplayStandFollowCamera");
    Register<CSGUI3DLockToXZ>("CSGUI3DLockToXZ");
    Register<FollowCamera>("FollowCamera");
    Register<UI3DWorldToUIAnchor>("UI3DWorldToUIAnchor");
    Register<UI3DWorldToUIPosition>("UI3DWorldToUIPosition");
}

}  // namespace client
