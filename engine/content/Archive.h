// A bundle's file, for the main thread and for workers: its index, its files, and those of them that are read ahead.
//
//     Bundle::Archive::ReadAhead ahead(archive, entry);   // a worker reads and prepares a file with all it refers to;
//     bundle.LoadEntry(entry);                            // while `ahead` lives, the main thread only makes the assets
#pragma once

#include "engine/content/Bundle.h"
#include "engine/files/ZipReader.h"

namespace engine {

struct Bundle::Archive {
    class ReadAhead;
    explicit Archive(ZipReader reader);
    // By its bundle's name. None when it isn't open.
    static std::shared_ptr<Archive> Find(const std::string& bundle);
    static void Offer(const std::shared_ptr<Archive>& archive);

    const std::string& name() const { return index_.bundle; }
    std::vector<Entry>& entries() { return index_.assets; }
    const auto& byName() const { return byName_; }
    uint64_t size() const;  // of all its files, unpacked

    Bytes Read(size_t entry);
    // Fills in what the asset is made of: what has been read ahead, or else what is read now.
    void Read(size_t entry, AssetFile& file);

    // Assets that are there needn't be read ahead.
    void Know(size_t entry, bool isMade) { isMade_[entry] = isMade; }
    void Know(const std::vector<Strong<Asset>>& made) {
        for (size_t i = 0; i < made.size(); ++i) isMade_[i] = bool(made[i]);
    }

private:
    struct Index {
        std::string bundle;
        std::vector<Entry> assets;
        BOOST_DESCRIBE_CLASS(Index, (), (bundle, assets), (), ())
    };
    struct Open;
    struct Prepared {
        std::once_flag once;
        bool isReady = false, refersToOthers = false;
        Bytes bytes;
        std::any prepared;
    };
    std::shared_ptr<Prepared> Prepare(size_t entry);
    std::shared_ptr<Prepared> TakePrepared(size_t entry);

    ZipReader zip_;
    Index index_;
    std::vector<size_t> files_;                            // of the index' assets
    std::unordered_multimap<std::string, size_t> byName_;  // in lower case
    std::mutex reading_, preparing_;
    std::vector<std::atomic<bool>> isMade_;
    std::map<size_t, std::weak_ptr<Prepared>> ahead_;
};

class Bundle::Archive::ReadAhead {
public:
    ReadAhead(const std::shared_ptr<Archive>& archive, size_t entry);
    // All that a text in it refers to, as long as the job isn't cancelled.
    ReadAhead(const std::shared_ptr<Archive>& archive, std::string_view text, const Job& job) : job_(&job) {
        Follow(archive, text);
        job_ = nullptr;
    }

private:
    void Take(const std::shared_ptr<Archive>& archive, size_t entry);
    void Follow(const std::shared_ptr<Archive>& home, std::string_view text);

    const Job* job_ = nullptr;
    std::set<std::pair<const Archive*, size_t>> seen_;
    std::vector<std::shared_ptr<Prepared>> files_;
};

}  // namespace engine
