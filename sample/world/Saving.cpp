// What is kept when the server ends: the heroes, and private messages to absent players. Several servers may use the
// same files, and a hero may play on one of them after the other, or even on both at once.
#include <unistd.h>

#include "sample/world/GameWorld.h"

namespace sample {

using namespace engine;

void GameWorld::Keep(const fs::path& folder) {
    std::scoped_lock guard(lock_);
    lettersFile_.emplace(folder / "letters.json");
    heroesFolder_ = folder / "heroes";
    fs::create_directories(heroesFolder_);
    // Earlier versions kept all heroes in a single file, and each trade rewrote it.
    const fs::path all = folder / "heroes.json";
    const FileLock turn(heroesFolder_);
    if (!fs::exists(all)) return;
    for (const auto& [hero, own] : ReadJson<std::map<int, Belongings>>(ReadTextFile(all), all.string())) {
        const fs::path path = FileOf(hero).path();
        // If an earlier start has been broken off, some heroes have a file already. A power failure may have emptied it.
        if (fs::exists(path) && !fs::is_empty(path)) continue;
        AtomicFile file(path);
        file.Write(AsBytes(WriteJson(own)));
        file.Commit(false);
    }
    ::sync();  // much faster than to flush each file
    fs::rename(all, folder / "heroes.json.old");
}

// ---- heroes

SharedFile<std::optional<GameWorld::Belongings>> GameWorld::FileOf(int hero) const {
    return SharedFile<std::optional<Belongings>>(heroesFolder_ / fmt::format("{}.json", hero));
}

// Adds what the hero has gained and lost between `before` and `now`.
void GameWorld::Belongings::Add(const Belongings& now, const Belongings& before) {
    level = std::max(level, now.level);
    deeds += now.deeds - before.deeds;
    giants += now.giants - before.giants;
    for (const auto& [thing, count] : now.things) things[thing] += count;
    for (const auto& [thing, count] : before.things) things[thing] -= count;
    // While the file couldn't be read, the hero may have spent the same coins on two servers.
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
    ChangeBelongings(hero, [] {});
    return belongings_.at(hero);
}

// Calls `change`, which may change what the hero owns, and saves the result. `change` finds what the hero owns on all
// servers, and the others wait for its end: a hero who plays on two servers can't spend the same coins on both.
void GameWorld::ChangeBelongings(int hero, const std::function<void()>& change) {
    const auto [entry, isNew] = belongings_.try_emplace(hero, Newcomer());
    Belongings &own = entry->second, &saved = saved_.try_emplace(hero, own).first->second;
    bool isDone = false;
    const auto settle = [&](std::optional<Belongings>& inFile) {
        if (inFile && isNew) own = *inFile;
        if (inFile && !isNew) own.Add(*inFile, saved);
        saved = inFile.value_or(saved);
        isDone = true;
        change();
        inFile = own;
    };
    if (!heroesFolder_.empty()) {
        if (Works("saving a hero", [&] { FileOf(hero).Change(settle); })) {
            saved = own;
            unsaved_.erase(hero);
        } else {
            unsaved_.insert(hero);
            // As long as the file can't be read or locked, the hero has what its copy contains.
            const auto readCopy = [&] { own = saved = FileOf(hero).ReadCopy().value_or(own); };
            if (isNew && !isDone) Works("reading a hero's copy", readCopy);
        }
    }
    if (!isDone) change();
}

// Tries again to save the messages and heroes whose files couldn't be read or written, since the disk may have been full.
void GameWorld::SaveUnsaved() {
    SaveLetters();
    for (const int hero : std::set(unsaved_)) ChangeBelongings(hero, [] {});
}

// Returns the name, with a number if it has been used before. Nobody else gets the same name, on no server.
std::string GameWorld::NameLike(const std::string& name) {
    std::string free = name;
    const auto choose = [&] {
        const auto isTaken = [&](int hero) {
            std::error_code unknown;  // the server goes on if it may not read the folder
            const auto file = FileOf(hero);
            return belongings_.contains(hero) ||
                   (!heroesFolder_.empty() && (fs::exists(file.path(), unknown) || fs::exists(file.copy(), unknown)));
        };
        for (int number = 2; isTaken(PersonalId(free)); ++number) free = fmt::format("{} {}", name, number);
    };
    const auto save = [&] {
        const FileLock turn(heroesFolder_);
        choose();
        WriteAtomically(FileOf(PersonalId(free)).path(), WriteJson(Newcomer()));
    };
    if (heroesFolder_.empty() || !Works("saving a new name", save)) choose();
    return free;
}

// ---- private messages to absent players

// Removes the oldest message of whoever has written most, so that nobody can displace those of others.
template <class Letter>
static void DropSurplus(std::vector<Letter>& all) {
    constexpr size_t most = 100;
    while (all.size() > most) {
        std::map<int, int> counts;
        for (const Letter& each : all) ++counts[each.from];
        const int busiest = std::ranges::max_element(counts, {}, &std::pair<const int, int>::second)->first;
        all.erase(std::ranges::find(all, busiest, &Letter::from));
    }
}

void GameWorld::Post(const Letter& letter) {
    letters_.push_back(letter);
    SaveLetters();
}

// Without a file, or as long as it can't be written, the messages are kept in memory.
void GameWorld::SaveLetters() {
    const auto append = [&](std::vector<Letter>& all) {
        all.insert(all.end(), letters_.begin(), letters_.end());
        DropSurplus(all);
    };
    if (lettersFile_ && Works("saving private messages", [&] { lettersFile_->Change(append); })) letters_.clear();
    DropSurplus(letters_);
}

// Returns the messages to this player and removes them from those that are kept.
std::vector<GameWorld::Letter> GameWorld::TakeLetters(int64_t to) {
    std::vector<Letter> found;
    const auto take = [&](std::vector<Letter>& all) {
        std::erase_if(all, [&](const Letter& each) { return each.to == to && (found.push_back(each), true); });
    };
    // Messages that can't be removed from the file are delivered later, since they would come again.
    if (lettersFile_ && !Works("reading private messages", [&] { lettersFile_->Change(take); })) found.clear();
    take(letters_);
    return found;
}

}  // namespace sample
