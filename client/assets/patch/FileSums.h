// Checks whether downloaded files have the contents that the server's list specifies. Each file is read once, and again
// if its modification time has changed. The checksums are stored for the next start, since reading all files again
// would take too long on a phone.
//
//     sums.Load();
//     co_await FileSums::Learn(&sums, files);          // reads on worker threads; Match then returns immediately
//     if (sums.Match(file, info)) ...
//
// `anew`: ignores the checksums of earlier runs, because bit rot changes the contents without changing the modification
// time.
#pragma once

#include "client/assets/patch/AssetBundleInfo.h"
#include "engine/core/Sequence.h"

namespace client {

class FileSums {
public:
    static constexpr const char* record = "fileSums.txt";

    // Returns whether the file can be compared by its checksum. If the list has no checksum for it, or if the
    // configuration disables them, only the size is compared.
    static bool CanTest(const AssetBundleInfo& info);

    void Load();
    // Computes the checksums that aren't known yet, for all files that exist at their final or temporary paths. `self`
    // must exist until the sequence ends.
    static Sequence Learn(FileSums* self, std::vector<AssetBundleInfoPtr> files, bool anew = false);
    bool Match(const std::string& file, const AssetBundleInfo& info, bool anew = false);
    // Returns whether the file has been read in this run.
    bool Knows(const std::string& file) const;
    // Reads the file and returns whether its recorded checksum is still right.
    bool IsUnchanged(const std::string& file) const;
    // Returns whether no checksums are stored, as after an update from an older client.
    bool isEmpty() const { return known_.empty(); }
    // Records the checksum of a file that the caller has just read.
    void Note(const std::string& file, int64_t crc) { Note({Reading{StateOf(file), crc}}); }

private:
    struct State {  // identifies the contents of a file, even after it was moved
        uint64_t id = 0;
        int64_t size = -1, date = 0;  // date: modification time in nanoseconds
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
        std::optional<int64_t> crc;  // empty if the file can't be read
    };

    static State StateOf(const std::string& file);
    static std::string LineOf(const State& state, int64_t crc);
    static Reading Read(const std::string& file);
    // Returns the known checksum, or null if the file has to be read.
    static const Sum* Find(const Sums& known, const State& state, const AssetBundleInfo& info, bool anew);
    void Note(const std::vector<Reading>& readings);
    void ForgetWhatIsGone();

    Sums known_;
};

}  // namespace client
