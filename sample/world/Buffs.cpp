// Buffs, which strengthen or weaken a creature for a while, and stuns.
#include "sample/world/GameWorld.h"

namespace sample {

// Gives a buff to the creature. If the creature has it already, its duration begins again.
void GameWorld::GiveBuff(Being& being, const BuffRow& row) {
    std::erase_if(being.buffs, [&](const Buff& buff) { return buff.id == row.id; });
    being.buffs.push_back({row.id, row.jsonData.blow, now_ + double(row.duration) / 1000});
    TellAll(being.nature.scene, Gets(being, being.buffs.back(), now_));
}

void GameWorld::EndBuffs(Being& being) {
    std::erase_if(being.buffs, [&](const Buff& buff) {
        const bool isOver = buff.until <= now_;
        if (isOver) TellAll(being.nature.scene, Loses(being, buff));
        return isOver;
    });
}

void GameWorld::Daze(Being& being, float seconds) {
    being.goal = being.place;
    TellAll(being.nature.scene, Stands(being));
    being.dazedUntil = now_ + double(seconds);
    for (const Guest& guest : guests_)
        if (&guest.hero == &being) {
            Tell(guest, {valley, Valley::Dazed, Fields() << seconds});
            TellAll(being.nature.scene, Says(being, Word::Dazed));
        }
}

}  // namespace sample
