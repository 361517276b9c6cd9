// Creates the drops for an award: where they lie, and into how many heaps an amount of money is split.
#include "client/entity/drops/ClientEntityManager.h"
#include "client/entity/drops/DropObject.h"
#include "client/entity/drops/DropObjectInterface.h"
#include "client/entity/world/EntityManager.h"
#include "client/frame/config/OptionInterface.h"
#include "engine/math/Numbers.h"
#include "engine/math/Random.h"

namespace client {
namespace {

// The `falseDrop` column of the monster's row: a mode, followed by its parameters. Trailing parameters may be missing.
struct Layout {
    enum Mode { Whole = 0, Pieces = 1, AtOnce = 2 };
    SharedList<int> falseDrop;

    int mode() const { return falseDrop.empty() ? AtOnce : falseDrop[0]; }
    int Value(size_t place, int usual) const { return place < falseDrop.size() ? falseDrop[place] : usual; }
    void Move(int& x, int& z) const {
        if (falseDrop.size() < 3) return;
        const auto aside = [](int range) { return range > 0 ? Random::Shared().Range(-range, range) : 0; };
        x += aside(falseDrop[1]);
        z += aside(falseDrop[2]);
    }
};

}  // namespace

void ClientEntityManager::SpawnClientDropObject(int64_t monsterHandle, int index, int awardType, int awardId,
                                                int count) {
    constexpr int maxPieces = 50;
    const int usualDelay = OptionInterface::defaultClientDropPickupDelay;
    const Creature* source = owner->FindEntity(monsterHandle);
    const monsterconfig* monster = source ? source->monsterConfig() : nullptr;
    const Layout layout{monster ? monster->falseDrop : SharedList<int>()};
    const Creature* place = source ? source : EntityManager::MainPlayer();
    if (!place) return;
    int x = ToInt(place->GetPosition2D().x * EntityDefines::METER_TO_CMETER),
        z = ToInt(place->GetPosition2D().y * EntityDefines::METER_TO_CMETER);

    if (layout.mode() == Layout::AtOnce) {
        DropObjectInterface::GetClientDropPosOffset(index, x, z);
        DoCreateClientDropObject(awardType, awardId, count, x, z, layout.Value(1, usualDelay));
    } else if (layout.mode() == Layout::Whole) {
        layout.Move(x, z);
        AddClientDropEvent(x, z, awardType, count, awardId, layout.Value(3, usualDelay));
    } else if (layout.mode() == Layout::Pieces) {
        const bool hasBounds = layout.falseDrop.size() >= 5;
        const int least = std::max({hasBounds ? layout.falseDrop[3] : OptionInterface::defaultClientDropMoneyMinCount,
                                    count / maxPieces, 1}),
                  most = hasBounds ? layout.falseDrop[4] : OptionInterface::defaultClientDropMoneyMaxCount;
        for (int left = count; left > 0;) {
            layout.Move(x, z);
            const int piece = std::min(left, most > least ? Random::Shared().Range(least, most) : least);
            AddClientDropEvent(x, z, awardType, piece, awardId, layout.Value(5, usualDelay));
            left -= piece;
        }
    }
    SendDropNotifyToLua(awardType, awardId, count);
}

}  // namespace client
