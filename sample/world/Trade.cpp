// What heroes own, and what villagers sell. Only the server counts: a client may wish for anything.
#include "engine/json/Records.h"
#include "sample/world/GameWorld.h"

namespace sample {
namespace {

using namespace engine;

enum : uint8_t { Owns = 13, Bought = 15, Wares = 16 };
enum Deal : uint8_t { accepted = 0, tooPoor = 1, notHere = 2 };
constexpr float earshot = 3;

}  // namespace

std::map<int, int64_t> GameWorld::Belongings::AtFirst() {
    return {{coins, 200}};
}

void GameWorld::Keep(const fs::path& file) {
    std::scoped_lock guard(lock_);
    belongingsFile_ = file;
    if (fs::exists(file)) belongings_ = ReadJson<std::map<int, Belongings>>(ReadTextFile(file), file.string());
}
void GameWorld::Save() const {
    if (!belongingsFile_.empty()) WriteAtomically(belongingsFile_, WriteJson(belongings_));
}

GameWorld::Belongings GameWorld::BelongingsOf(const std::string& hero) {
    std::scoped_lock guard(lock_);
    return belongings_[PersonalId(hero)];
}
bool GameWorld::IsHere(const std::string& hero) {
    std::scoped_lock guard(lock_);
    return std::any_of(guests_.begin(), guests_.end(),
                       [&](const Guest& each) { return each.isHere && each.hero.nature.name == hero; });
}

void GameWorld::Own(Guest& guest, int thing, int64_t change) {
    int64_t& count = guest.own->things[thing];
    count += change;
    Save();
    Tell(guest, {valley, Owns, Fields() << int32_t(thing) << int32_t(count)});
}

void GameWorld::TellBelongings(const Guest& guest) {
    for (const auto& [thing, count] : guest.own->things)
        Tell(guest, {valley, Owns, Fields() << int32_t(thing) << int32_t(count)});
}

const Being* GameWorld::SellerNear(const Being& hero) const {
    for (const Being& being : beings_)
        if (!being.nature.sells.empty() && being.nature.scene == hero.nature.scene &&
            Distance(being.place, hero.place) < earshot)
            return &being;
    return nullptr;
}

// Once for each time that he comes by.
void GameWorld::OfferWares(Guest& guest) {
    const Being* seller = SellerNear(guest.hero);
    const bool isNew = seller && !guest.isAtShop;
    guest.isAtShop = seller != nullptr;
    if (!isNew) return;
    Fields wares;
    wares << seller->nature.name << uint16_t(seller->nature.sells.size());
    for (const Ware& ware : seller->nature.sells) wares << int32_t(ware.id) << int32_t(ware.price);
    Tell(guest, {valley, Wares, wares});
}

void GameWorld::Buy(Guest& guest, int thing) {
    auto answer = [&](Deal what) { Tell(guest, {valley, Bought, Fields() << int32_t(thing) << uint8_t(what)}); };
    const Being* seller = SellerNear(guest.hero);
    if (!seller) return answer(notHere);
    const std::vector<Ware>& wares = seller->nature.sells;
    auto ware = std::find_if(wares.begin(), wares.end(), [=](const Ware& each) { return each.id == thing; });
    if (ware == wares.end()) return answer(notHere);
    if (guest.own->things[coins] < ware->price) return answer(tooPoor);
    Own(guest, coins, -ware->price);
    Own(guest, thing, 1);
    answer(accepted);
}

}  // namespace sample
