// Creates overhead displays. Each type of canvas registers the function that creates its displays. If there is no such
// function yet, or if it fails, the creature has no display.
//
//     HUDDisplays::Provide(HUDTypeID::Type2D, &HUDCanvas::LinkHUDTarget);
//     IHUDComponent* display = HUDDisplays::Link(HUDTypeID::Type2D, wolf, TYPE_MONSTER);      // may be null
#pragma once

#include "client/hud/IHUDComponent.h"
#include "engine/core/Attempt.h"

namespace client {

class HUDDisplays {
public:
    // Returns a display that already follows the target. It is a component, so that its user can hold a Ref to it and
    // notice when it is destroyed.
    using Maker = std::function<IHUDComponent*(IHUDComponentTarget& target, int prefabIndex)>;

    static void Provide(HUDTypeID type, Maker maker) { makers_[size_t(type)] = std::move(maker); }
    static IHUDComponent* Link(HUDTypeID type, IHUDComponentTarget& target, int prefabIndex) {
        const Maker& maker = makers_[size_t(type)];
        IHUDComponent* made = nullptr;
        if (maker) Attempt("an overhead display", [&] { made = maker(target, prefabIndex); });
        return made;
    }

private:
    static inline std::array<Maker, 2> makers_;
};

}  // namespace client
