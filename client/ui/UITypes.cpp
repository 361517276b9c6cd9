#include "client/ui/UITypes.h"

#include "client/ui/controls/ImageEx.h"
#include "client/ui/controls/SetRectTransformDeltaSize.h"
#include "client/ui/controls/SmallControls.h"
#include "client/ui/text/TextTypes.h"
#include "client/ui/transitions/TransitionTypes.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

void RegisterUITypes() {
    RegisterDisplayTypes();
    RegisterModelTypes();
    RegisterTouchTypes();
    RegisterTransitionTypes();
    RegisterSmallControls();
    Register<ImageEx>("ImageEx");
    OfferToScripts<ImageEx>();
    Register<SetRectTransformDeltaSize>("CSGUI.SetRectTransformDeltaSize");

    RegisterTextTypes();
}

}  // namespace client
