#include "client/gui/maps/TeleportChain.h"

#include "client/gui/maps/HeroWay.h"
#include "client/gui/maps/ScriptFields.h"
#include "client/scene/MapHelper.h"
#include "client/scene/SceneModel.h"
#include "engine/lua/ScriptCall.h"
#include "engine/navigation/Navigation.h"

namespace client {

bool TeleportChain::Take(const Variant::List& message, const Vec2& target, bool asksScripts) {
    Drop();
    curTransferPointList.clear();
    transferIndexlist.clear();  // its entries refer to the old points
    curTransferIndex = 0;
    if (message.empty()) return false;
    if (message.size() < 2)
        throw BadArgument(
            "a chain of teleports needs two values: the list of teleports and the number of the next one");
    const bool isTableFirst = !message[0].isNumber() && !message[0].isText();
    const std::vector<int> teleports = ScriptFields::Numbers(message[isTableFirst ? 0 : 1]);
    curTransferIndex = ScriptFields::Number<int>(message[isTableFirst ? 1 : 0]);
    if (curTransferIndex < 0 || curTransferIndex >= int(teleports.size())) return false;
    allTransferPointList = teleports;
    CalculateCurTransferList(target, asksScripts);
    return true;
}

void TeleportChain::CalculateCurTransferList(const Vec2& target, bool asksScripts) {
    stations_.clear();
    for (int id : allTransferPointList) {
        const teleportconfig* teleport = SceneModel::Teleportconfig().Get(id);
        if (!teleport) continue;
        Vec3 exit{float(teleport->toPosx), 0, float(teleport->toPosy)};
        if (const ScriptFunction ask = MapHelper::getLuaTransferToPos; asksScripts && ask)
            exit = ask.Call<std::optional<Vec3>>(id).value_or(exit);
        stations_.push_back({float(teleport->posx), 0, float(teleport->posy)});
        stations_.push_back(exit);
    }
    stations_.push_back({target.x, 0, target.y});

    transferIndexlist = {0};
    NavPath leg;
    for (size_t i = 1; i + 1 < stations_.size(); i += 2) {
        const Vec3 &from = stations_[i], &to = stations_[i + 1];
        if (!Navigation::CalculatePath(HeroWay::Ground({from.x, from.z}), HeroWay::Ground({to.x, to.z}), leg)) continue;
        curTransferPointList.insert(curTransferPointList.end(), leg.corners.begin(), leg.corners.end());
        if (transferIndexlist.size() < allTransferPointList.size())
            transferIndexlist.push_back(int(curTransferPointList.size()));
    }
}

void TeleportChain::Arrive(int next) {
    if (!IsActive()) return;
    curTransferIndex = next;
    if (next < 0 || next >= int(allTransferPointList.size())) Drop();
}

// Returns the corners of the path that follows the next teleport. Returns an empty list if `transferIndexlist` has no
// entry for that teleport, because no path was found for a part of the route.
std::span<const Vec3> TeleportChain::CornersAhead() const {
    if (!IsActive() || curTransferIndex >= int(transferIndexlist.size())) return {};
    return std::span(curTransferPointList).subspan(size_t(transferIndexlist[size_t(curTransferIndex)]));
}

}  // namespace client
