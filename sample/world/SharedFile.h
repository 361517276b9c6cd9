// A JSON file that several servers on this machine read and change. Each `./run` has a server of its own, but all keep
// the same heroes.
//
//     SharedFile<std::map<std::string, int>> ages(folder / "ages.json");
//     ages.Change([](std::map<std::string, int>& all) { ++all["Ronja"]; });
//
// Changes of files in the same folder wait for each other, so none is lost. The file is always complete, even if a server
// is killed while it writes.
#pragma once

#include "engine/core/Errors.h"
#include "engine/core/StandardStreams.h"
#include "engine/files/Files.h"
#include "engine/json/Records.h"

namespace sample {

// Locks the shared files of a folder until the end of the scope; waits until nobody else has locked them.
class FileLock {
public:
    explicit FileLock(const engine::fs::path& folder);
    ~FileLock();
    FileLock(const FileLock&) = delete;

private:
    int id_;
};

template <class Content>
class SharedFile {
public:
    explicit SharedFile(engine::fs::path path) : path_(std::move(path)) {}
    const engine::fs::path& path() const { return path_; }
    // the latest content once more, in case the file gets damaged
    engine::fs::path copy() const { return path_.string() + ".copy"; }

    // Throws if the file exists, but can't be read.
    Content Read() const { return engine::ReadJson<Content>(TextOf(path_), path_.string()); }
    // Returns an empty content if there is no copy, or if it is damaged, too.
    Content ReadCopy() const {
        try {
            return SharedFile(copy()).Read();
        } catch (const engine::FormatError&) {
            return {};
        }
    }

    // Passes the current content to `act`, and saves what has changed. If the file is damaged or deleted, its copy takes
    // its place.
    template <class Act>
    void Change(Act act) const {
        using namespace engine;
        const FileLock turn(path_.parent_path());
        Content content;
        std::string before;  // stays empty if the copy takes the file's place
        try {
            if (fs::exists(path_) || !fs::exists(copy())) before = WriteJson(content = Read());
        } catch (const FormatError&) {
            // It is damaged.
        }
        if (before.empty()) content = ReadCopy();
        act(content);
        const std::string after = WriteJson(content);
        if (before.empty() && fs::exists(path_)) KeepDamaged();  // not earlier, since it throws while the disk is full
        if (after != before) WriteAtomically(path_, after);
        // A copy that is damaged or missing is written, too. It needn't be flushed, since the next call looks again.
        try {
            if (after == before && TextOf(copy()) == after) return;
            AtomicFile file(copy());
            file.Write(AsBytes(after));
            file.Commit(false);
        } catch (const std::exception&) {
            // The change has been saved.
        }
    }

private:
    static std::string TextOf(const engine::fs::path& path) {
        return engine::fs::exists(path) ? engine::ReadTextFile(path) : engine::WriteJson(Content());
    }
    // Saves the damaged content under a name of its own, so that somebody may still repair it.
    void KeepDamaged() const {
        using namespace engine;
        const Bytes damaged = ReadFile(path_);
        fs::path aside = path_.string() + ".damaged";
        while (fs::exists(aside) && ReadFile(aside) != damaged) aside += "+";  // keeps what was damaged earlier
        WriteAtomically(aside, damaged);
        PrintError(
            fmt::format("sample server: \"{}\" was damaged and is now \"{}\"\n", path_.string(), aside.string()));
    }

    engine::fs::path path_;
};

}  // namespace sample
