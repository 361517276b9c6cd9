// The part of a long route that leads through teleports. Scripts send the teleports in order (event 26), and report
// when the local player has passed one (event 27). Maps draw the legs that are still ahead.
#pragma once

#include "client/Common.h"
#include "engine/core/Variant.h"

namespace client {

class TeleportChain {
public:
    bool IsActive() const { return !allTransferPointList.empty(); }
    void Drop() { allTransferPointList.clear(); }

    // Reads a message with a table of teleports and the index of the next one, in either order. Returns false if the
    // teleports don't form a valid chain. Computes the path from each exit to the next entry, and from the last exit to
    // the target. With `asksScripts`, scripts may replace the exits of the table.
    bool Take(const Variant::List& message, const Vec2& target, bool asksScripts);
    void Arrive(int next);

    int nextTeleport() const { return curTransferIndex; }
    const std::vector<int>& teleports() const { return allTransferPointList; }
    // Return the corners of all legs, or only of the legs that follow the next teleport.
    const std::vector<Vec3>& corners() const { return curTransferPointList; }
    std::span<const Vec3> CornersAhead() const;
    // The stops of the route, in order: the entry and exit of each teleport, then the target.
    const std::vector<Vec3>& stations() const { return stations_; }

private:
    void CalculateCurTransferList(const Vec2& target, bool asksScripts);

    std::vector<int> allTransferPointList;
    std::vector<Vec3> stations_, curTransferPointList;
    std::vector<int> transferIndexlist;  // index of the first corner after each teleport
    int curTransferIndex = 0;
};

}  // namespace client
