// What heroes own, use and wear, and what villagers sell and buy. Only the server decides about that; clients send
// requests.
#include "engine/core/Lists.h"
#include "sample/world/GameWorld.h"

namespace sample {
namespace {

using namespace engine;

enum Deal : uint8_t { accepted = 0, tooPoor = 1, notHere = 2, sold = 3, swallowed = 4, isWell = 5, notHis = 6 };
enum Usage : uint8_t { none = 0, swallow = 1, wear = 2, takeOff = 3 };

}  // namespace

std::map<int, int64_t> GameWorld::Belongings::AtFirst() {
    return {{coins, 200}};
}

GameWorld::Belongings GameWorld::BelongingsOf(const std::string& hero) {
    std::scoped_lock guard(lock_);
    const auto own = belongings_.find(PersonalId(hero));
    return own == belongings_.end() ? Belongings() : own->second;
}
bool GameWorld::IsHere(const std::string& hero) {
    std::scoped_lock guard(lock_);
    return std::any_of(guests_.begin(), guests_.end(),
                       [&](const Guest& each) { return each.isHere && each.hero.nature.name == hero; });
}

// Lets the hero buy, sell or use a thing. All changes of a trade are saved at once: a server that ends within the trade
// keeps all of it or nothing.
void GameWorld::Trade(Guest& guest, void (GameWorld::*deal)(Guest&, int thing), int thing) {
    ChangeBelongings(guest.hero.nature.id, [&] { (this->*deal)(guest, thing); });
}

// Changes how many of a thing the hero owns. Only for calls within `ChangeBelongings`.
void GameWorld::Own(Guest& guest, int thing, int64_t change) {
    Belongings& own = *guest.own;
    own.things[thing] += change;
    TellOwned(guest, thing);
    if (own.things[thing] == 0 && thing != coins) {
        own.things.erase(thing);
        if (std::erase(own.worn, thing) > 0) Dress(guest);
    }
}

void GameWorld::TellOwned(const Guest& guest, int thing) {
    const Thing& what = things_[thing];
    const Usage usage = what.heals > 0                     ? swallow
                        : Contains(guest.own->worn, thing) ? takeOff
                        : what.isWorn()                    ? wear
                                                           : none;
    Tell(guest,
         {valley, Valley::Owns,
          Fields() << int32_t(thing) << int32_t(guest.own->things[thing]) << int32_t(what.worth) << uint8_t(usage)});
}
void GameWorld::TellBelongings(const Guest& guest) {
    for (const auto& [thing, count] : guest.own->things) TellOwned(guest, thing);
}
void GameWorld::Reply(const Guest& guest, int thing, uint8_t answer) {
    Tell(guest, {valley, Valley::Answer, Fields() << int32_t(thing) << answer});
}

// Returns the seller whose stall is near the hero, or null. The seller may be walking around the stall. While the shop
// is open, the hero may be 2 metres farther away.
const Being* GameWorld::SellerNear(const Guest& guest) const {
    const float reach = guest.isAtShop ? earshot + 2 : earshot;
    for (const Being& being : beings_)
        if (!being.nature.sells.empty() && being.nature.scene == guest.hero.nature.scene &&
            Distance(being.nature.round[0], guest.hero.place) < reach)
            return &being;
    return nullptr;
}

// Opens the shop once when a hero stops near a seller, and closes it when the hero leaves. A hero who walks past isn't
// disturbed.
void GameWorld::OfferWares(Guest& guest, float seconds) {
    constexpr float aMoment = 1;
    guest.stands = guest.hero.isWalking() ? 0 : guest.stands + seconds;
    const Being* seller = SellerNear(guest);
    if (guest.isAtShop ? !seller : seller && guest.stands >= aMoment) ShowWares(guest, seller, false);
}

void GameWorld::ShowWares(Guest& guest, const Being* seller, bool isAsked) {
    guest.isAtShop = seller != nullptr;
    const Nature shop = seller ? seller->nature : Nature();
    Fields wares;
    wares << shop.name << uint8_t(isAsked) << uint16_t(shop.sells.size());
    for (const Ware& ware : shop.sells) wares << int32_t(ware.id) << int32_t(ware.price);
    Tell(guest, {valley, Valley::Wares, wares});
}

void GameWorld::Buy(Guest& guest, int thing) {
    const Being* seller = SellerNear(guest);
    if (!seller) return Reply(guest, thing, notHere);
    const std::vector<Ware>& wares = seller->nature.sells;
    auto ware = std::find_if(wares.begin(), wares.end(), [=](const Ware& each) { return each.id == thing; });
    if (ware == wares.end()) return Reply(guest, thing, notHere);
    if (guest.own->things[coins] < ware->price) return Reply(guest, thing, tooPoor);
    Own(guest, coins, -ware->price);
    Own(guest, thing, 1);
    Reply(guest, thing, accepted);
}

void GameWorld::Sell(Guest& guest, int thing) {
    if (!guest.own->things.contains(thing)) return Reply(guest, thing, notHis);
    const int worth = things_[thing].worth;
    if (worth == 0) return Reply(guest, thing, notHere);
    if (!SellerNear(guest)) return Reply(guest, thing, notHere);
    Own(guest, thing, -1);
    Own(guest, coins, worth);
    Reply(guest, thing, sold);
}

// ---- using items

void GameWorld::Use(Guest& guest, int thing) {
    if (!guest.own->things.contains(thing)) return Reply(guest, thing, notHis);
    const Thing& what = things_[thing];
    if (what.heals > 0) return Swallow(guest, what);
    if (what.isWorn()) PutOn(guest, what);
}

void GameWorld::Swallow(Guest& guest, const Thing& thing) {
    Being& hero = guest.hero;
    const int64_t gain = std::min<int64_t>(thing.heals, hero.nature.hp - hero.hp);
    if (gain <= 0) return Reply(guest, thing.id, isWell);
    hero.hp += gain;
    TellAll(hero.nature.scene, HpChanges(hero));
    Own(guest, thing.id, -1);
    Reply(guest, thing.id, swallowed);
}

void GameWorld::PutOn(Guest& guest, const Thing& thing) {
    std::vector<int>& worn = guest.own->worn;
    if (std::erase(worn, thing.id) == 0) {
        // A hero can wear one weapon and one shield.
        std::erase_if(worn, [&](int other) { return (things_[other].weapon != 0) == (thing.weapon != 0); });
        worn.push_back(thing.id);
    }
    Dress(guest);
    TellBelongings(guest);
}

void GameWorld::Dress(Guest& guest) {
    Being& hero = guest.hero;
    Nature dressed = heroes_[guest.born];
    Grow(dressed, guest.own->level);
    hero.shield = 0;
    for (int each : guest.own->worn) {
        const Thing& thing = things_[each];
        if (thing.weapon != 0) dressed.weapon = thing.weapon;
        if (thing.shield != 0) hero.shield = thing.shield;
        dressed.hp += thing.hp;
        dressed.blow += thing.blow;
    }
    hero.nature.weapon = dressed.weapon;
    hero.nature.hp = dressed.hp;
    hero.nature.blow = dressed.blow;
    hero.hp = std::min(hero.hp, dressed.hp);
    if (!guest.isHere) return;
    TellAll(hero.nature.scene, Wears(hero));
    TellAll(hero.nature.scene, HpChanges(hero));
}

}  // namespace sample
