// The file of a bundle, shared by the main thread and workers: its index, its files, and the contents that were read
// ahead.
//
//     Bundle::Archive::ReadAhead ahead(archive, entry);   // a worker prepares a file and all that it refers to
//     bundle.LoadEntry(entry);                            // as long as `ahead` exists, this only creates the assets
#pragma once

#include "engine/content/Bundle.h"
#include "engine/files/ZipReader.h"

namespace engine {

struct Bundle::Archive {
    class ReadAhead;
    Archive(const std::filesystem::path& path, uint64_t offset);
    Archive(Bytes content, const std::string& name);
    // Returns the archive of an open bundle by the bundle's name, or null.
    static std::shared_ptr<Archive> Find(const std::string& bundle);
    static void Offer(const std::shared_ptr<Archive>& archive);

    const std::string& name() const { return index_.bundle; }
    std::vector<Entry>& entries() { return index_.assets; }
    const auto& byName() const { return byName_; }
    uint64_t size() const { return size_; }  // total size of the archive's files, unpacked

    Bytes Read(size_t entry);
    // Fills in the asset's content. Uses what was read ahead, or else reads the file now.
    void Read(size_t entry, AssetFile& file);

    // Records whether the asset of an entry exists already; if so, it needn't be read ahead.
    void Know(size_t entry, bool isMade) { isMade_[entry] = isMade; }
    void Know(const std::vector<Strong<Asset>>& made) {
        for (size_t i = 0; i < made.size(); ++i) isMade_[i] = bool(made[i]);
    }
    std::map<size_t, std::weak_ptr<AssetRequest>> requests;  // the latest for each entry; main thread only

private:
    struct Index {
        std::string bundle;
        std::vector<Entry> assets;
        BOOST_DESCRIBE_CLASS(Index, (), (bundle, assets), (), ())
    };
    explicit Archive(std::function<ZipReader()> open);
    struct Open;
    struct Prepared {
        std::once_flag once;
        bool isReady = false, refersToOthers = false;
        Bytes bytes;
        std::any prepared;
    };
    std::shared_ptr<Prepared> Prepare(size_t entry);
    std::shared_ptr<Prepared> TakePrepared(size_t entry);

    const std::function<ZipReader()> open_;  // opens the zip file; called again when several threads read at once
    std::vector<ZipReader> idle_;
    uint64_t size_ = 0;
    Index index_;
    // for each entry of the index, its file's number in the zip archive
    std::vector<size_t> files_;
    std::unordered_multimap<std::string, size_t> byName_;  // by lower-case name
    std::mutex reading_, preparing_;
    std::vector<std::atomic<bool>> isMade_;
    std::map<size_t, std::weak_ptr<Prepared>> ahead_;
};

class Bundle::Archive::ReadAhead {
public:
    ReadAhead(const std::shared_ptr<Archive>& archive, size_t entry);
    // Reads everything that the text refers to, unless the job is cancelled.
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
