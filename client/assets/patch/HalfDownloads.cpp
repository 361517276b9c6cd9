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

// Tells which downloads were begun, a line for each: nobody else's file is taken for one because of its name.
std::string RecordOfDownloads() {
    return JoinPath(GamePath::writableAssetBundlePath, "begunDownloads.txt");
}

std::string LineOf(const AssetBundleInfo& info) {
    return fmt::format("{} {}", info.crc, info.filePath);
}

// Folders of earlier versions have no record. There only that counts which nobody else can well have put there: the
// beginning of an archive, under the name of an offered bundle with a whole checksum. A date is shorter.
bool IsBegunBundle(const fs::path& file, std::string_view checksum) {
    if (checksum.size() < 9 || !ParseNumber<uint32_t>(checksum) || !fs::is_regular_file(fs::symlink_status(file)))
        return false;
    char begin[4] = {};
    std::ifstream(file, std::ios::binary).read(begin, sizeof begin);
    return std::string_view(begin, sizeof begin) == "PK\3\4";
}

bool IsListed(const HalfDownloads::Releases& releases, const std::string& bundle, std::optional<int64_t> crc = {}) {
    return std::ranges::any_of(releases, [&](const AssetBundleInfoList* release) {
        const AssetBundleInfoPtr info = release->Find(bundle);
        return info && (!crc || info->crc == *crc);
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

void HalfDownloads::NoteBegun(const AssetBundleInfo& info) {
    Attempt("record of downloads", [&] {
        MakeWayFor(RecordOfDownloads());
        std::string lines = LineOf(info) + "\n";
        if (!fs::exists(RecordOfDownloads()) && UpdateManager::hasInstance())  // it begins with what lay here before
            lines = BegunDownloads({&UpdateManager::Instance()->serverAssetBundleListExternal()}) + lines;
        AppendToFile(RecordOfDownloads(), AsBytes(lines));
    });
}

void HalfDownloads::RemoveOutdated(const Releases& releases) {
    std::set<std::string> running;
    if (WWWLoader::hasInstance())
        for (const WWWLoader::Queued& each : WWWLoader::Instance()->running()) running.insert(LineOf(*each.info));

    std::string left;
    auto check = [&](const std::string& line) {
        const size_t space = line.find(' ');
        const std::optional<int64_t> crc = ParseNumber<int64_t>(line.substr(0, space));
        if (!crc || space == line.npos) return;
        const std::string path = line.substr(space + 1);
        const fs::path half = KilnWebRequestFileDownloader::TemporaryPath(WritableBundlePath(path), *crc);
        if (running.contains(line) || (IsListed(releases, path, *crc) && fs::exists(half)))
            left += line + "\n";
        else
            fs::remove(half);
    };
    Attempt("record of downloads", [&] {
        const std::string begun = BegunDownloads(releases);
        if (begun.empty()) return;
        for (const std::string& line : Split(begun, '\n')) Attempt("record of downloads", [&] { check(line); });
        MakeWayFor(RecordOfDownloads());
        WriteAtomically(RecordOfDownloads(), left);
    });
}

}  // namespace client
