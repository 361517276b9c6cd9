// The levels of heroes: when they gain one, what it adds, and what a player has achieved since joining. Monsters grow
// to the level of the hero who defeats them.
#include "sample/world/GameWorld.h"

namespace sample {

void GameWorld::Grow(Nature& being, int level) {
    being.hp += (level - being.level) * being.hpALevel;
    being.blow += (level - being.level) * being.blowALevel;
    being.level = level;
}

// Returns the experience with which a hero leaves the level. Each level needs more than the one before.
int GameWorld::DeedsOf(int level) {
    return 3 * level * (level + 1) / 2;
}

// Returns the hero's experience. A boss counts as much as five other monsters.
static int Experience(const GameWorld::Belongings& own) {
    return own.deeds + 4 * own.giants;
}

// Counts a defeated monster, and adds a boss's loot. Returns whether the hero has gained a level by it.
bool GameWorld::Belongings::Count(const Being& prey) {
    ++deeds;
    giants += prey.isBoss();
    if (prey.isBoss()) {
        for (const Loot& each : prey.nature.loot) things[each.thing()] += each.count;
        awaitsFarewell = true;
    }
    const bool rises = Experience(*this) >= DeedsOf(level);
    level += rises;
    return rises;
}

// Counts the kill for the hero. All players are notified of a new level and of a boss's defeat.
void GameWorld::Reward(Guest& guest, const Being& prey) {
    constexpr uint8_t news = 1, growth = 3, gain = 4;
    Nature& hero = guest.hero.nature;
    const auto power = [&] { return hero.hp + hero.blow; };
    const int64_t before = power();
    const bool rises = guest.own->Count(prey);
    if (rises) {
        for (Being* each : {&guest.hero, CompanionOf(guest)}) {
            if (!each) continue;
            Grow(each->nature, guest.own->level);  // a dead companion grows, too, and revives with the new health
            if (each->isAlive()) each->hp = each->nature.hp;
            TellAll(hero.scene, HpChanges(*each));
            // The hero's own client shows the new level when it receives HeroReward.
            TellAll(hero.scene, Rises(*each), each == &guest.hero ? &guest : nullptr);
        }
    }
    Tell(guest, {valley, Valley::Reward, Fields() << prey.nature.name << int32_t(hero.level) << power() << before});
    TellProgress(guest);
    if (prey.isBoss()) {
        ShowLoot(guest, prey);
        SayFarewell(guest);
    }
    const std::string name = "\u2068" + hero.name + "\u2069";  // A Hebrew name would turn an English notice around.
    if (prey.isBoss()) Notice(news, fmt::format(fmt::runtime(words_("{} 战胜了{}!")), name, prey.nature.name));
    if (!rises) return;
    Notice(growth, fmt::format(fmt::runtime(words_("{} 升到了 {} 级")), name, hero.level));
    for (const auto& [what, more] : {std::pair("生命 +{}", hero.hpALevel), {"力量 +{}", hero.blowALevel}})
        Notice(guest, gain, fmt::format(fmt::runtime(words_(what)), more));
}

void GameWorld::TellProgress(const Guest& guest) {
    const int level = guest.own->level, before = DeedsOf(level - 1);
    Tell(guest, {valley, Valley::Progress,
                 Fields() << int32_t(Experience(*guest.own) - before) << int32_t(DeedsOf(level) - before)});
}

void GameWorld::SayFarewell(const Guest& guest) {
    const Belongings& own = *guest.own;
    Tell(guest, {valley, Valley::Farewell,
                 Fields() << int32_t(now_ - own.came) << int32_t(own.deeds - own.deedsBefore) << int32_t(own.level)});
}

// Called when the farewell opens. Lets a hero rest who has defeated a boss. Monsters spare resting heroes.
void GameWorld::LetRest(Guest& guest) {
    if (guest.own->giants == 0) return;
    guest.own->awaitsFarewell = false;
    guest.hero.restsAt = guest.hero.place;
    Escape(guest.hero.handle);
}

}  // namespace sample
