// When a hero rises to the next level, and what he gains by it. Beasts grow with who defeats them.
#include "sample/world/GameWorld.h"

namespace sample {

static constexpr uint8_t HeroReward = 11;  // of the valley's messages

void GameWorld::Grow(Nature& being, int level) {
    being.hp += (level - being.level) * being.hpALevel;
    being.blow += (level - being.level) * being.blowALevel;
    being.level = level;
}

// A hero grows with his deeds, and all hear of it. So do those who meet him again.
void GameWorld::Reward(Guest& guest, const Being& prey) {
    constexpr uint8_t news = 1, growth = 3, gain = 4;
    Nature& hero = guest.hero.nature;
    const auto power = [&] { return int64_t(100 + 40 * hero.level + 12 * guest.own->deeds); };
    const int64_t before = power();
    const bool rises = ++guest.own->deeds >= 3 * hero.level * (hero.level + 1) / 2;  // each level takes longer
    if (rises) {
        ++guest.own->level;
        for (Being* each : {&guest.hero, CompanionOf(guest)}) {
            if (!each || !each->isAlive()) continue;
            Grow(each->nature, guest.own->level);
            each->hp = each->nature.hp;
            TellAll(hero.scene, HpChanges(*each));
        }
    }
    Tell(guest, {valley, HeroReward, Fields() << prey.nature.name << int32_t(hero.level) << power() << before});
    guest.own->giants += prey.isBoss();
    if (prey.isBoss()) Notice(news, fmt::format(fmt::runtime(words_("{} 战胜了{}!")), hero.name, prey.nature.name));
    if (!rises) return;
    Notice(growth, fmt::format(fmt::runtime(words_("{} 升到了 {} 级")), hero.name, hero.level));
    for (const auto& [what, more] : {std::pair("生命 +{}", hero.hpALevel), {"力量 +{}", hero.blowALevel}})
        Notice(guest, gain, fmt::format(fmt::runtime(words_(what)), more));
}

}  // namespace sample
