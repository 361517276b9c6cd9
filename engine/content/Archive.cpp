#include "engine/content/Archive.h"

#include "engine/content/TextAsset.h"
#include "engine/core/Errors.h"
#include "engine/files/RestingFile.h"
#include "engine/json/Records.h"
#include "engine/text/Text.h"

namespace engine {
namespace {

// Returns whether the file has to be searched for references to other assets. Only objects stored as JSON can contain
// any; plain text assets never do.
bool RefersToOthers(const AssetKind& kind, ByteView bytes) {
    return !kind.prepare && *kind.type != typeid(TextAsset) && !bytes.empty() && bytes[0] == '{';
}

}  // namespace

struct Bundle::Archive::Open {
    std::mutex lock;
    std::map<std::string, std::weak_ptr<Archive>> byName;
    static Open& all() {
        static auto* all = new Open;
        return *all;
    }
};

Bundle::Archive::Archive(const std::filesystem::path& path, uint64_t offset)
    : Archive([file = RestingFile(path), offset] { return ZipReader::FromFile(file, offset); }) {}

Bundle::Archive::Archive(Bytes content, const std::string& name)
    : Archive([content = std::make_shared<const Bytes>(std::move(content)), name] {
          return ZipReader::FromMemory(content, name);
      }) {}

Bundle::Archive::Archive(std::function<ZipReader()> open) : open_(std::move(open)) {
    ZipReader zip = open_();
    std::optional<size_t> place = zip.Find("index.json");
    if (!place) throw FormatError(zip.name() + " has no index.json");
    Bytes text = zip.Read(*place);
    ReadJson(AsText(text), index_, zip.name() + "/index.json");
    if (index_.bundle.empty()) index_.bundle = zip.name();
    for (const Entry& entry : index_.assets) {
        std::optional<size_t> file = zip.Find(entry.file);
        if (!file)
            throw FormatError(fmt::format("{} has no file \"{}\", which its index lists", zip.name(), entry.file));
        byName_.emplace(ToLower(entry.name), files_.size());
        files_.push_back(*file);
    }
    for (const ZipReader::Entry& file : zip.entries()) size_ += file.size;
    idle_.push_back(std::move(zip));
    isMade_ = std::vector<std::atomic<bool>>(files_.size());
}

std::shared_ptr<Bundle::Archive> Bundle::Archive::Find(const std::string& bundle) {
    std::lock_guard guard(Open::all().lock);
    auto found = Open::all().byName.find(bundle);
    return found == Open::all().byName.end() ? nullptr : found->second.lock();
}

void Bundle::Archive::Offer(const std::shared_ptr<Archive>& archive) {
    std::lock_guard guard(Open::all().lock);
    Open::all().byName[archive->name()] = archive;
}

// Each thread has a reader of its own, since reading a large file may take seconds.
Bytes Bundle::Archive::Read(size_t entry) {
    std::optional<ZipReader> zip;
    if (const std::lock_guard guard(reading_); !idle_.empty()) {
        zip = std::move(idle_.back());
        idle_.pop_back();
    }
    if (!zip) zip = open_();
    Bytes bytes = zip->Read(files_[entry]);
    const std::lock_guard guard(reading_);
    idle_.push_back(std::move(*zip));
    return bytes;
}

void Bundle::Archive::Read(size_t entry, AssetFile& file) {
    if (const std::shared_ptr<Prepared> ahead = TakePrepared(entry)) {
        // Copies the bytes if another worker may still be searching them for references.
        file.bytes = ahead->refersToOthers ? ahead->bytes : std::move(ahead->bytes);
        file.prepared = std::move(ahead->prepared);
        return;
    }
    file.bytes = Read(entry);
    if (const auto& prepare = AssetKinds::Find(file.kind)->prepare) prepare(file);
}

// ---- reading files ahead on other threads

// Prepares a file for loading. The first caller does the work, and others wait for it. Errors are ignored here: they
// are reported when the asset is created.
std::shared_ptr<Bundle::Archive::Prepared> Bundle::Archive::Prepare(size_t entry) {
    std::shared_ptr<Prepared> ahead;
    {
        std::lock_guard guard(preparing_);
        std::weak_ptr<Prepared>& known = ahead_[entry];
        ahead = known.lock();
        if (!ahead) known = ahead = std::make_shared<Prepared>();
    }
    std::call_once(ahead->once, [&] {
        try {
            const Entry& asset = index_.assets[entry];
            AssetFile file{.name = asset.name, .kind = asset.kind, .bytes = Read(entry)};
            const AssetKind& kind = *AssetKinds::Find(asset.kind);
            if (kind.prepare) kind.prepare(file);
            ahead->refersToOthers = RefersToOthers(kind, file.bytes);
            ahead->bytes = std::move(file.bytes);
            ahead->prepared = std::move(file.prepared);
            ahead->isReady = true;
        } catch (const std::exception&) {
        }
    });
    return ahead;
}

// Returns the content that another thread has prepared, or null. It can be taken only once, since the asset may keep
// it.
std::shared_ptr<Bundle::Archive::Prepared> Bundle::Archive::TakePrepared(size_t entry) {
    std::shared_ptr<Prepared> ahead;
    {
        std::lock_guard guard(preparing_);
        auto known = ahead_.find(entry);
        if (known == ahead_.end()) return nullptr;
        ahead = known->second.lock();
        ahead_.erase(known);
    }
    if (!ahead) return nullptr;
    std::call_once(ahead->once, [] {});  // waits for a worker that is still preparing the content
    return ahead->isReady ? ahead : nullptr;
}

Bundle::Archive::ReadAhead::ReadAhead(const std::shared_ptr<Archive>& archive, size_t entry) {
    Take(archive, entry);
}

void Bundle::Archive::ReadAhead::Take(const std::shared_ptr<Archive>& archive, size_t entry) {
    if (job_ && job_->cancelled()) return;
    if (!AssetKinds::Find(archive->entries()[entry].kind) || archive->isMade_[entry] ||
        !seen_.emplace(archive.get(), entry).second)
        return;
    const std::shared_ptr<Prepared> file = files_.emplace_back(archive->Prepare(entry));
    if (file->refersToOthers) Follow(archive, AsText(file->bytes));
}

// Reads the files of everything that the text may refer to. A quoted word such as "stone", "@stone" or
// "ui/common.ab:stone" may also be an ordinary text that equals an asset's name; then that file is read in vain.
void Bundle::Archive::ReadAhead::Follow(const std::shared_ptr<Archive>& home, std::string_view text) {
    for (size_t begin = text.find('"'); begin != text.npos; begin = text.find('"', begin)) {
        const size_t end = std::min(text.find('"', begin + 1), text.size());
        std::string_view word = text.substr(begin + 1, end - begin - 1);
        begin = std::min(end + 1, text.size());
        if (word.starts_with('@')) word.remove_prefix(1);
        const size_t colon = word.rfind(':');
        const std::shared_ptr<Archive> source =
            colon == word.npos ? home : Archive::Find(std::string(word.substr(0, colon)));
        if (!source) continue;
        const auto [first, last] = source->byName_.equal_range(ToLower(word.substr(colon + 1)));
        for (auto named = first; named != last; ++named) Take(source, named->second);
    }
}

}  // namespace engine
