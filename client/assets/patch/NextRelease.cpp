#include "client/assets/patch/NextRelease.h"

#include "client/assets/patch/KilnWebRequestFileDownloader.h"
#include "client/frame/config/GamePath.h"
#include "engine/core/Attempt.h"
#include "engine/files/Removing.h"
#include "engine/text/Text.h"

namespace client {
namespace {

// A line for each that has arrived. It may name more than there is: what has taken its place is gone from beside it.
std::string Record() {
    return JoinPath(GamePath::writableAssetBundlePath, "waitingDownloads.txt");
}

fs::path PlaceBeside(const AssetBundleInfo& info) {
    return KilnWebRequestFileDownloader::TemporaryPath(info.writableFilePath(), info.crc);
}

}  // namespace

void NextRelease::Load() {
    files_.clear();
    if (!fs::is_regular_file(Record())) return;
    for (const std::string& line : Split(ReadTextFile(Record()), '\n')) {
        if (line.empty()) continue;
        Attempt("record of an update", [&] {
            AssetBundleInfo info = AssetBundleInfo::ReadFromCSV(line);
            const fs::path file = PlaceBeside(info);
            if (fs::is_regular_file(file) && int64_t(fs::file_size(file)) == info.fileSize)
                files_[info.filePath] = std::move(info);
        });
    }
    std::error_code stays;  // in a folder that can't be written
    if (files_.empty()) fs::remove(Record(), stays);
}

void NextRelease::Note(const AssetBundleInfo& info) {
    files_[info.filePath] = info;
    MakeWayFor(Record());
    AppendToFile(Record(), AsBytes(info.ToCSV() + "\n"));
}

bool NextRelease::Has(const AssetBundleInfo& info) const {
    auto found = files_.find(info.filePath);
    return found != files_.end() && found->second.version == info.version && found->second.crc == info.crc;
}

void NextRelease::TakePlace(const AssetBundleInfo& info) {
    const fs::path aside = PlaceBeside(info), place = info.writableFilePath();
    files_.erase(info.filePath);  // also when it can't: then it is missing
    MakeWayFor(place);
    fs::rename(aside, place);
}

}  // namespace client
