#include "client/ui/UITypes.h"
#include "client/ui/buffs/BuffItemShowList.h"
#include "client/ui/buffs/ScrollViewBuffList.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

void RegisterBuffTypes() {
    Register<ActiverBuffMinList>("ActiverBuffMinList");
    Register<BuffItemShowList>("BuffItemShowList");
    Register<ScrollViewBuffItem>("ScrollViewBuffItem");
    Register<ScrollViewBuffList>("ScrollViewBuffList");
    OfferToScripts<ActiverBuffMinList>();
    OfferToScripts<BuffItemShowList>();
    OfferToScripts<ScrollViewBuffList>();
}

}  // namespace client
