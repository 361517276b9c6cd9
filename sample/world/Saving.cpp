// What is kept when the server ends: the heroes, and private messages to absent players. Several servers may use the
// same files, and a hero may play on one of them after the other, or even on both at once.
#include "sample/world/GameWorld.h"

namespace sample {

using namespace engine;

void GameWorld::Keep(const fs::path& file) {
    std::scoped_lock guard(lock_);
    heroesFile_.emplace(file);
    lettersFile_.emplace(file.parent_path() / "letters.json");
}

// ---- heroes

// Adds what the hero has gained and lost between `before` and `now`.
void GameWorld::Belongings::Add(const Belongings& now, const Belongings& before) {
    level = std::max(level, now.level);
    deeds += now.deeds - before.deeds;
    giants += now.giants - before.giants;
    for (const auto& [thing, count] : now.things) things[thing] += count;
    for (const auto& [thing, count] : before.things) things[thing] -= count;
    // The hero may have spent the same coins on two servers.
    things[coins] = std::max<int64_t>(things[coins], 0);
    std::erase_if(things, [](const auto& each) { return each.first != coins && each.second <= 0; });
    if (now.worn != before.worn) worn = now.worn;
    std::erase_if(worn, [this](int thing) { return !things.contains(thing); });
}

GameWorld::Belongings GameWorld::Newcomer() const {
    return {.level = newcomersLevel_, .deeds = DeedsOf(newcomersLevel_ - 1)};
}

// Returns the belongings of a hero who logs in. They are read from the file each time, since the hero may have played on
// another server since the last visit.
GameWorld::Belongings& GameWorld::Recall(int hero) {
    std::map<int, Belongings> all;
    if (heroesFile_) Works("reading the heroes", [&] { all = heroesFile_->Read(); });
    const auto inFile = all.find(hero);
    const bool isInFile = inFile != all.end();
    const Belongings saved = isInFile ? inFile->second : Newcomer();
    const auto [entry, isNew] = belongings_.try_emplace(hero, saved);
    if (isInFile && !isNew) entry->second.Add(saved, saved_[hero]);
    if (isInFile || isNew) saved_[hero] = saved;
    if (!isInFile) Save();  // so that nobody else gets the name
    return entry->second;
}

// Adds to the file what the heroes have gained and lost on this server since it last saved them.
void GameWorld::Save() {
    if (!heroesFile_) return;
    Works("saving the heroes", [this] {
        heroesFile_->Change([this](std::map<int, Belongings>& all) {
            for (const auto& [hero, own] : belongings_)
                if (const auto [entry, isNew] = all.try_emplace(hero, own); !isNew)
                    entry->second.Add(own, saved_[hero]);
        });
        saved_ = belongings_;
    });
}

// Returns the name, with a number if it has been used before. Nobody else gets the same name, on no server.
std::string GameWorld::NameLike(const std::string& name) {
    std::string free = name;
    const auto choose = [&](std::map<int, Belongings>& all) {
        const auto isTaken = [&](int hero) { return all.contains(hero) || belongings_.contains(hero); };
        for (int number = 2; isTaken(PersonalId(free)); ++number) free = fmt::format("{} {}", name, number);
        all[PersonalId(free)] = Newcomer();
    };
    std::map<int, Belongings> nobody;
    if (!heroesFile_ || !Works("saving a new name", [&] { heroesFile_->Change(choose); })) choose(nobody);
    return free;
}

// ---- private messages to absent players

// Saves the message. Without a file, or as long as it can't be written, the message is kept in memory.
void GameWorld::Post(const Letter& letter) {
    const auto append = [](std::vector<Letter>& all, const std::vector<Letter>& more) {
        constexpr size_t most = 100;
        all.insert(all.end(), more.begin(), more.end());
        if (all.size() > most) all.erase(all.begin(), all.end() - most);
    };
    append(letters_, {letter});
    const auto save = [&](std::vector<Letter>& all) { append(all, letters_); };
    if (lettersFile_ && Works("saving private messages", [&] { lettersFile_->Change(save); })) letters_.clear();
}

// Returns the messages to this player and removes them from those that are kept.
std::vector<GameWorld::Letter> GameWorld::TakeLetters(int64_t to) {
    std::vector<Letter> found;
    const auto take = [&](std::vector<Letter>& all) {
        std::erase_if(all, [&](const Letter& each) { return each.to == to && (found.push_back(each), true); });
    };
    if (lettersFile_) Works("reading private messages", [&] { lettersFile_->Change(take); });
    take(letters_);
    return found;
}

}  // namespace sample
