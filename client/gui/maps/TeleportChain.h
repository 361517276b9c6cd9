// The part of a long way that lies behind teleports. Scripts hand over the teleports in order (event 26) and tell when
// the hero has passed one (event 27); maps draw the legs that are still ahead.
#pragma once

#include "client/Common.h"
#include "engine/core/Variant.h"

namespace client {

class TeleportChain {
public:
    bool IsActive() const { return !allTransferPointList.empty(); }
    void Drop() { allTransferPointList.clear(); }

    // A table of teleports and the number of the next one, in either order. False when that leaves no chain. The way
    // from each exit to the next entry, and from the last one to the target, is worked out now. `asksScripts`: they may
    // know another exit than the table.
    bool Take(const Variant::List& message, const Vec2& target, bool asksScripts);
    void Arrive(int next);

    int nextTeleport() const { return curTransferIndex; }
    const std::vector<int>& teleports() const { return allTransferPointList; }
    // Of all legs, and of those after the next teleport.
    const std::vector<Vec3>& corners() const { return curTransferPointList; }
    std::span<const Vec3> CornersAhead() const;
    // Entries, exits and the target.
    const std::vector<Vec3>& stations() const { return stations_; }

private:
    void CalculateCurTransferList(const Vec2& target, bool asksScripts);

    std::vector<int> allTransferPointList;
    std::vector<Vec3> stations_, curTransferPointList;
    std::vector<int> transferIndexlist;  // the first corner after each teleport
    int curTransferIndex = 0;
};

}  // namespace client
