// Items that monsters drop, and how heroes pick them up.
#include "sample/world/GameWorld.h"

namespace sample {

using namespace engine;

Message GameWorld::Lies(const Drop& drop) {
    return {loot, 2,
            Fields() << drop.handle << drop.place << int32_t(drop.loot.type) << int32_t(drop.loot.id)
                     << int32_t(drop.loot.count) << int32_t(drop.monster)};
}

Message GameWorld::Gone(const Drop& drop) {
    return {loot, 3, Fields() << drop.handle};
}

void GameWorld::LeaveLoot(const Being& being) {
    constexpr double stays = 60;  // seconds until the items disappear
    for (const Loot& each : being.nature.loot) {
        if (chance_.Range(0, 100) >= each.chance) continue;
        const Drop& drop = drops_.emplace_back(
            Drop{++lastHandle_, each, being.nature.id, being.nature.scene, being.place, now_ + stays});
        TellAll(drop.scene, Lies(drop));
    }
}

// Lets the client show how a boss's loot flies to the hero, who owns it already.
void GameWorld::ShowLoot(const Guest& guest, const Being& boss) {
    TellBelongings(guest);
    Fields fields = Fields() << boss.handle << uint8_t(boss.nature.loot.size());
    for (const Loot& each : boss.nature.loot) fields << uint8_t(each.type) << each.id << each.count;
    Tell(guest, {loot, 5, fields});
}

void GameWorld::PickUp(Guest& guest, int64_t handle) {
    constexpr uint8_t taken = 0, gone = 1, tooFar = 2;
    constexpr float reach = 5;
    auto drop = std::find_if(drops_.begin(), drops_.end(), [=](const Drop& each) { return each.handle == handle; });
    const bool isThere = drop != drops_.end() && drop->scene == guest.hero.nature.scene;
    const bool isNear = isThere && Distance(drop->place, guest.hero.place) < reach;
    Tell(guest, {loot, 1, Fields() << (isNear ? taken : isThere ? tooFar : gone) << handle});
    if (!isNear) return;
    ChangeBelongings(guest.hero.nature.id, [&] { Own(guest, drop->loot.thing(), drop->loot.count); });
    TellAll(drop->scene, Gone(*drop), &guest);
    drops_.erase(drop);
}

void GameWorld::ClearLoot() {
    std::erase_if(drops_, [&](const Drop& drop) {
        const bool isOver = drop.until < now_;
        if (isOver) TellAll(drop.scene, Gone(drop));
        return isOver;
    });
}

}  // namespace sample
