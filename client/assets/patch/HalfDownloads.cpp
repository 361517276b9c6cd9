#include "client/assets/patch/HalfDownloads.h"

#include <fstream>

#include "client/assets/patch/KilnWebRequestFileDownloader.h"
#include "client/assets/patch/UpdateManager.h"
#include "client/assets/patch/WWWLoader.h"
#include "client/frame/config/GamePath.h"
#include "engine/core/Attempt.h"
#include "engine/files/Removing.h"
#include "engine/text/Text.h"

namespace client {
namespace {

// Path of the record of started downloads, one line each. Only recorded files are removed, so that other files aren't
// mistaken for downloads because of their names.
std::string RecordOfDownloads() {
    return JoinPath(GamePath::writableAssetBundlePath, HalfDownloads::record);
}

std::string LineOf(const AssetBundleInfo& info) {
    return fmt::format("{} {}", HalfDownloads::NumberOf(info), info.filePath);
}

// Recognises interrupted downloads of older clients, which kept no record of them. To be safe, the file must begin like
// a ZIP archive, and its name must end with a checksum of at least 9 digits, since a shorter number could be a date.
bool IsBegunBundle(const fs::path& file, std::string_view checksum) {
    if (checksum.size() < 9 || !ParseNumber<uint32_t>(checksum) || !fs::is_regular_file(fs::symlink_status(file)))
        return false;
    char begin[4] = {};
    std::ifstream(file, std::ios::binary).read(begin, sizeof begin);
    return std::string_view(begin, sizeof begin) == "PK\3\4";
}

bool IsListed(const HalfDownloads::Releases& releases, const std::string& bundle, std::optional<int64_t> number = {}) {
    return std::ranges::any_of(releases, [&](const AssetBundleInfoList* release) {
        const AssetBundleInfoPtr info = release->Find(bundle);
        return info && (!number || HalfDownloads::NumberOf(*info) == *number);
    });
}

std::string BegunDownloads(const HalfDownloads::Releases& releases) {
    if (fs::is_regular_file(RecordOfDownloads())) return ReadTextFile(RecordOfDownloads());
    std::string lines;
    const fs::path folder = GamePath::writableAssetBundlePath;
    for (const fs::path& file : RemovableBelow(folder)) {
        const std::string name = file.lexically_relative(folder).string();
        const size_t dash = name.rfind('-');
        if (dash == name.npos) continue;
        const std::string bundle = name.substr(0, dash) + ".ab", checksum = name.substr(dash + 1);
        if (IsListed(releases, bundle) && IsBegunBundle(file, checksum))
            lines += fmt::format("{} {}\n", checksum, bundle);
    }
    return lines;
}

}  // namespace

bool HalfDownloads::NoteBegun(const std::vector<AssetBundleInfo>& files) {
    return Attempt("record of downloads", [&] {
        MakeWayFor(RecordOfDownloads());
        std::string lines;
        for (const AssetBundleInfo& info : files) lines += LineOf(info) + "\n";
        // there is no record yet: it begins with the downloads that older clients have left
        if (!fs::exists(RecordOfDownloads()) && UpdateManager::hasInstance())
            lines = BegunDownloads({&UpdateManager::Instance()->serverAssetBundleListExternal()}) + lines;
        AppendToFile(RecordOfDownloads(), AsBytes(lines));
    });
}

namespace {

bool IsRunning(const std::string& line) {
    return WWWLoader::hasInstance() &&
           std::ranges::any_of(WWWLoader::Instance()->running(),
                               [&](const WWWLoader::Queued& each) { return LineOf(*each.info) == line; });
}

struct Begun {
    std::string bundle;
    int64_t number = 0;
    fs::path half;
};
std::optional<Begun> Parse(const std::string& line) {
    const size_t space = line.find(' ');
    const std::optional<int64_t> number = ParseNumber<int64_t>(line.substr(0, space));
    if (!number || space == line.npos) return {};
    const std::string bundle = line.substr(space + 1);
    return Begun{bundle, *number, KilnWebRequestFileDownloader::TemporaryPath(WritableBundlePath(bundle), *number)};
}

// Removes the file of a recorded download if none of the releases contains it. Returns whether a file was removed.
bool RemoveIfOutdated(const std::string& line, const HalfDownloads::Releases& releases) {
    const std::optional<Begun> begun = Parse(line);
    return begun && !IsRunning(line) && !IsListed(releases, begun->bundle, begun->number) && fs::remove(begun->half);
}

}  // namespace

// Removes outdated downloads, a few per frame. The record is shortened last, so that an interrupted removal continues
// at the next start.
Sequence HalfDownloads::RemoveOutdated(std::function<Releases()> whatCounts) {
    constexpr int perFrame = 4;  // removing a file can take milliseconds
    Releases releases = whatCounts();
    if (releases.empty()) co_return;
    std::vector<std::string> lines;
    std::set<std::string> refused;
    Attempt("record of downloads", [&] { lines = Split(BegunDownloads(releases), '\n'); });
    int removed = 0;
    for (const std::string& line : lines) {
        if (!Attempt("record of downloads", [&] { removed += RemoveIfOutdated(line, releases); })) refused.insert(line);
        if (removed < perFrame) continue;
        removed = 0;
        co_await NextFrame();
        releases = whatCounts();
        if (releases.empty()) co_return;
    }
    Attempt("record of downloads", [&] {
        const std::string begun = BegunDownloads(releases);  // more downloads may have started meanwhile
        if (begun.empty()) return;
        std::string left;
        for (const std::string& line : Split(begun, '\n')) {
            if (refused.contains(line)) continue;
            const std::optional<Begun> each = Parse(line);
            if (each && (IsRunning(line) || fs::exists(each->half))) left += line + "\n";
        }
        MakeWayFor(RecordOfDownloads());
        WriteAtomically(RecordOfDownloads(), left);
    });
}

}  // namespace client
