// Whether downloaded files have the bytes that the server's list promises. Each is read once, and again when its date has
// changed; what is known is kept for the next start, which would be slow on a phone otherwise.
//
//     sums.Load();
//     co_await FileSums::Learn(&sums, files);          // on workers: then the answers come at once
//     if (sums.Match(file, info)) ...
//
// `anew`: what an earlier run has found isn't enough, as memory also goes bad without a new date.
#pragma once

#include "client/assets/patch/AssetBundleInfo.h"
#include "engine/core/Sequence.h"

namespace client {

class FileSums {
public:
    static constexpr const char* record = "fileSums.txt";

    // Lists may have no sums, and the configuration may want no tests: then the size decides.
    static bool CanTest(const AssetBundleInfo& info);

    void Load();
    // Those of them that are here, in their places or beside them. `self` belongs to who waits for it.
    static Sequence Learn(FileSums* self, std::vector<AssetBundleInfoPtr> files, bool anew = false);
    bool Match(const std::string& file, const AssetBundleInfo& info, bool anew = false);
    // Whether it has been read in this run.
    bool Knows(const std::string& file) const;
    // Whether it is as it was when its sum was noted.
    bool IsUnchanged(const std::string& file) const;
    // Earlier clients kept none.
    bool isEmpty() const { return known_.empty(); }
    // Somebody else has just read it.
    void Note(const std::string& file, int64_t crc) { Note({Reading{StateOf(file), crc}}); }

private:
    struct State {  // a file takes it along when it moves
        uint64_t id = 0;
        int64_t size = -1, date = 0;  // nanoseconds
        auto operator<=>(const State&) const = default;
        bool Fits(const AssetBundleInfo& info) const {
            return size >= 0 && (info.fileSize <= 0 || size == info.fileSize);
        }
    };
    struct Sum {
        int64_t crc = 0;
        bool isOfThisRun = false;
    };
    using Sums = std::map<State, Sum>;
    struct Reading {
        State state;
        std::optional<int64_t> crc;  // none when it can't be read
    };

    static State StateOf(const std::string& file);
    static std::string LineOf(const State& state, int64_t crc);
    static Reading Read(const std::string& file);
    // None when the file has to be read.
    static const Sum* Find(const Sums& known, const State& state, const AssetBundleInfo& info, bool anew);
    void Note(const std::vector<Reading>& readings);
    void ForgetWhatIsGone();

    Sums known_;
};

}  // namespace client
