// Where the displays over heads come from. Who has a canvas for them provides it; until then creatures go without, as
// they do when one can't be made.
//
//     HUDDisplays::Provide(HUDTypeID::Type2D, &HUDCanvas::LinkHUDTarget);
//     IHUDComponent* sign = HUDDisplays::Link(HUDTypeID::Type2D, wolf, TYPE_MONSTER);      // may be none
#pragma once

#include "client/hud/IHUDComponent.h"
#include "engine/core/Attempt.h"

namespace client {

class HUDDisplays {
public:
    // Gives a display that stands over the target already. Displays are components, so that who holds one notices when
    // it is destroyed.
    using Maker = std::function<IHUDComponent*(IHUDComponentTarget& target, int prefabIndex)>;

    static void Provide(HUDTypeID type, Maker maker) { makers_[size_t(type)] = std::move(maker); }
    static IHUDComponent* Link(HUDTypeID type, IHUDComponentTarget& target, int prefabIndex) {
        const Maker& maker = makers_[size_t(type)];
        IHUDComponent* made = nullptr;
        if (maker) Attempt("a display over somebody's head", [&] { made = maker(target, prefabIndex); });
        return made;
    }

private:
    static inline std::array<Maker, 2> makers_;
};

}  // namespace client
