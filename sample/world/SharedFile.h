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
    // Returns an empty content if there is no copy, or only half of one: the disk may be full.
    Content ReadCopy() const {
        try {
            return SharedFile(copy()).Read();
        } catch (const engine::FormatError&) {
            return {};
        }
    }

    // Throws if the file exists, but can't be read.
    Content Read() const {
        const std::string text = engine::fs::exists(path_) ? engine::ReadTextFile(path_) : engine::WriteJson(Content());
        return engine::ReadJson<Content>(text, path_.string());
    }

    // If the content can't be read, gives it a name of its own, so that somebody may still repair it. The copy's content
    // takes its place; without one, an empty content, since the file's existence may have a meaning.
    void ReplaceIfDamaged() const {
        using namespace engine;
        const FileLock turn(path_.parent_path());
        try {
            Read();
        } catch (const FormatError&) {
            const Bytes damaged = ReadFile(path_);
            fs::path aside = path_.string() + ".damaged";
            while (fs::exists(aside) && ReadFile(aside) != damaged) aside += "+";  // keeps what was damaged earlier
            WriteAtomically(aside, damaged);
            WriteAtomically(path_, WriteJson(ReadCopy()));
            PrintError(
                fmt::format("sample server: \"{}\" was damaged and is now \"{}\"\n", path_.string(), aside.string()));
        }
    }

    // Passes the current content to `act`, and saves what has changed.
    template <class Act>
    void Change(Act act) const {
        const FileLock turn(path_.parent_path());
        Content content = Read();
        const std::string before = engine::WriteJson(content);
        act(content);
        const std::string after = engine::WriteJson(content);
        if (after == before) return;
        engine::WriteAtomically(path_, after);
        std::error_code ignored;
        engine::fs::remove(copy(), ignored);  // may belong to another user, and an old copy is worse than none
        engine::fs::copy_file(path_, copy(), ignored);
    }

private:
    engine::fs::path path_;
};

}  // namespace sample
