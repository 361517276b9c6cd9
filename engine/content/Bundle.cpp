#include "engine/content/Bundle.h"

#include "engine/content/Archive.h"
#include "engine/content/Assets.h"
#include "engine/core/Log.h"
#include "engine/core/MainThread.h"
#include "engine/core/Type.h"
#include "engine/text/Text.h"

namespace engine {
namespace {

std::vector<std::unique_ptr<Bundle>>& open() {
    static auto* open = new std::vector<std::unique_ptr<Bundle>>;
    return *open;
}

// Returns the result of `work`. If it throws, logs the error and returns null or an empty value.
template <class Work>
auto OrNone(const std::string& what, Work work) -> decltype(work()) {
    try {
        return work();
    } catch (const std::exception& error) {
        LogError("{}: {}", what, error.what());
        return {};
    }
}

}  // namespace

// ---- opening bundles

Bundle::Bundle(std::string name, std::shared_ptr<Archive> archive)
    : archive_(std::move(archive)),
      entries_(archive_->entries()),
      byName_(archive_->byName()),
      loaded_(entries_.size()) {
    SetName(std::move(name));
}

Bundle* Bundle::Keep(std::shared_ptr<Archive> archive) {
    Archive::Offer(archive);
    return open().emplace_back(new Bundle(archive->name(), archive)).get();
}

Bundle* Bundle::Open(const std::filesystem::path& path, uint64_t offset) {
    AssertMainThread();
    return OrNone("bundle can't be opened", [&] { return Keep(std::make_shared<Archive>(path, offset)); });
}

Bundle* Bundle::Open(Bytes content, const std::string& name) {
    AssertMainThread();
    return OrNone("bundle can't be opened", [&] { return Keep(std::make_shared<Archive>(std::move(content), name)); });
}

std::shared_ptr<BundleRequest> Bundle::OpenAsync(std::filesystem::path path, uint64_t offset) {
    auto request = std::make_shared<BundleRequest>();
    ThreadPool::Shared().Start([request, path = std::move(path), offset](const Job&) mutable {
        std::shared_ptr<Archive> archive =
            OrNone("bundle can't be opened", [&] { return std::make_shared<Archive>(path, offset); });
        MainThread::Post([request = std::move(request), archive = std::move(archive)] {
            if (archive) request->bundle_ = Keep(archive);
            request->done_ = true;
        });
    });
    return request;
}

Bundle* Bundle::Find(std::string_view name) {
    for (size_t i = open().size(); i-- > 0;)
        if (open()[i]->name() == name) return open()[i].get();
    return nullptr;
}

std::vector<Bundle*> Bundle::All() {
    std::vector<Bundle*> all;
    for (auto& bundle : open()) all.push_back(bundle.get());
    return all;
}

// ---- loading assets

bool Bundle::Serves(size_t entry, const std::type_info& wanted) const {
    const AssetKind* kind = AssetKinds::Find(entries_[entry].kind);
    if (!kind || wanted == typeid(Asset)) return kind != nullptr;
    if (entries_[entry].type.empty()) return kind->Serves(wanted);
    const Type *own = Type::Find(entries_[entry].type), *base = Type::Find(wanted);
    return own && base && own->Is(*base);
}

int Bundle::FindEntry(std::string_view name, const std::type_info& wanted) const {
    size_t found = entries_.size();
    if (name.empty()) {
        for (found = 0; found < entries_.size() && !Serves(found, wanted);) ++found;
    } else {
        auto [first, last] = byName_.equal_range(ToLower(name));
        for (; first != last; ++first)
            if (first->second < found && Serves(first->second, wanted)) found = first->second;
    }
    return found < entries_.size() ? int(found) : -1;
}

Asset* Bundle::Load(std::string_view wantedName, const std::type_info& wanted) {
    AssertMainThread();
    int entry = FindEntry(wantedName, wanted);
    if (entry < 0) LogWarning("{} has no {} \"{}\"", name(), NameOf(wanted), wantedName);
    return entry < 0 ? nullptr : LoadEntry(size_t(entry));
}

Asset* Bundle::LoadEntry(size_t entry) {
    if (Asset* known = loaded_[entry].get()) {
        Assets::NoteAskedFor(*known);
        return known;
    }
    const std::string what = fmt::format("{}: {}", name(), entries_[entry].name);
    if (!loading_.insert(entry).second) {
        LogError("{} contains itself", what);
        return nullptr;
    }
    AssetFile file = FileOf(entry);
    Asset* asset = OrNone(what, [&] { return Make(entry, file); });
    loading_.erase(entry);
    return asset;
}

AssetFile Bundle::FileOf(size_t entry) {
    AssetFile file{.name = entries_[entry].name, .kind = entries_[entry].kind, .bundle = this};
    file.announce = [this, entry](Strong<Asset> asset) { loaded_[entry] = std::move(asset); };
    file.readAgain = [archive = archive_, entry] { return archive->Read(entry); };
    return file;
}

Asset* Bundle::Make(size_t entry, AssetFile& file) {
    try {
        archive_->Read(entry, file);
        Strong<Asset> asset = AssetKinds::Find(file.kind)->make(file);
        if (!asset) throw FormatError("no asset can be made of this file");
        if (asset->name().empty()) asset->SetName(file.name);  // shaders already have a name, which their text contains
        loaded_[entry] = asset;
        archive_->Know(entry, true);
        return asset.get();
    } catch (...) {
        loaded_[entry] = nullptr;  // AssetFile::announce may have stored the incomplete asset here
        throw;
    }
}

std::shared_ptr<AssetRequest> Bundle::LoadAsync(std::string wantedName, const std::type_info& wanted, int priority) {
    int found = FindEntry(wantedName, wanted);
    if (found >= 0) return LoadEntryAsync(size_t(found), priority);
    auto request = std::make_shared<AssetRequest>();
    request->asset_ = Load(wantedName, wanted);  // returns null, and logs that the asset is missing
    request->done_ = true;
    return request;
}

std::vector<std::shared_ptr<AssetRequest>> Bundle::LoadAllAsync(const std::type_info& wanted, int priority) {
    std::vector<std::shared_ptr<AssetRequest>> requests;
    for (size_t i = 0; i < entries_.size(); ++i)
        if (Serves(i, wanted)) requests.push_back(LoadEntryAsync(i, priority));
    return requests;
}

std::shared_ptr<AssetRequest> Bundle::LoadEntryAsync(size_t entry, int priority) {
    // Several creatures may ask for the same model at once: all of them wait until its textures are uploaded.
    std::weak_ptr<AssetRequest>& latest = archive_->requests[entry];
    if (auto known = latest.lock(); known && !known->done_ && known->asset_.held() == loaded_[entry].held()) {
        *known->priority_ = std::min<int>(*known->priority_, priority);
        return known;
    }
    auto request = std::make_shared<AssetRequest>();
    request->priority_ = std::make_shared<std::atomic<int>>(priority);
    latest = request;
    if (loaded_[entry]) {
        request->asset_ = LoadEntry(entry);
        request->done_ = true;
        return request;
    }
    // The worker passes its reference to the request on to the main thread: the last reference also releases the asset,
    // which only the main thread may do.
    ThreadPool::Shared().Start(request->priority_, [entry, request, archive = archive_](const Job&) mutable {
        const auto ahead = std::make_shared<Archive::ReadAhead>(archive, entry);
        MainThread::Post([entry, ahead, request = std::move(request), archive = std::move(archive)] {
            const auto load = [&] {
                const auto bundle =
                    std::find_if(open().begin(), open().end(), [&](auto& each) { return each->archive_ == archive; });
                if (bundle != open().end()) request->asset_ = (*bundle)->LoadEntry(entry);
            };
            // If the asset has large textures, the request ends when they are uploaded. Otherwise, the frame that first
            // draws the asset would upload all of them.
            MainThread::Await(request->priority_, load, [request] { request->done_ = true; });
        });
    });
    return request;
}

Bytes Bundle::ReadFile(std::string_view wanted, std::string_view kind) {
    auto [first, last] = byName_.equal_range(ToLower(wanted));
    for (; first != last; ++first)
        if (entries_[first->second].kind == kind) return archive_->Read(first->second);
    throw KeyNotFound(fmt::format("{} has no {} \"{}\"", name(), kind, wanted));
}

JobHandle Bundle::ReadAhead(std::string text) {
    constexpr uint64_t large = 1 << 20;
    if (archive_->size() < large) return nullptr;
    struct Reading {
        std::shared_ptr<std::optional<Archive::ReadAhead>> files;
        JobHandle job;
    };
    const auto files = std::make_shared<std::optional<Archive::ReadAhead>>();
    const auto reading = std::make_shared<Reading>(
        files, ThreadPool::Shared().Start([files, archive = archive_, text = std::move(text)](const Job& job) {
            files->emplace(archive, text, job);
        }));
    return {reading, reading->job.get()};
}

// ---- unloading assets and bundles

void Bundle::Unload(UnloadAssets assets) {
    for (Strong<Asset>& asset : std::exchange(loaded_, {})) {
        if (!asset) continue;
        if (assets == UnloadAssets::Yes)
            DestroyImmediate(*asset);
        else
            Assets::Keep(std::move(asset));
    }
    auto place = std::find_if(open().begin(), open().end(), [this](auto& each) { return each.get() == this; });
    std::unique_ptr<Bundle> self = std::move(*place);
    open().erase(place);
}

void Bundle::Unload(Asset& asset) {
    for (Strong<Asset>& each : loaded_)
        if (each.held() == &asset) {
            archive_->Know(size_t(&each - loaded_.data()), false);
            Strong<Asset> last = std::exchange(each, nullptr);
            DestroyImmediate(asset);
            return;
        }
}

}  // namespace engine
