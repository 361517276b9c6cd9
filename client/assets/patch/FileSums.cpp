#include "client/assets/patch/FileSums.h"

#include <sys/stat.h>

#include "client/assets/patch/KilnWebRequestFileDownloader.h"
#include "client/frame/config/GamePath.h"
#include "engine/core/Attempt.h"
#include "engine/files/Checksum.h"
#include "engine/files/Removing.h"
#include "engine/jobs/ThreadPool.h"
#include "engine/text/Text.h"

namespace client {

// Path of the file that stores the checksums, one per line. If it has several checksums for the same file, the last one
// counts.
static std::string Record() {
    return JoinPath(GamePath::writableAssetBundlePath, FileSums::record);
}

bool FileSums::CanTest(const AssetBundleInfo& info) {
    return KilnWebRequestFileDownloader::supportCRC && info.crc != 0;
}

void FileSums::Load() {
    known_.clear();
    if (!fs::is_regular_file(Record())) return;
    const std::vector<std::string> lines = Split(ReadTextFile(Record()), '\n');
    for (const std::string& line : lines) {
        std::vector<int64_t> numbers;
        for (const std::string& field : Split(line, ' '))
            if (const auto number = ParseNumber<int64_t>(field)) numbers.push_back(*number);
        if (numbers.size() == 4) known_[{uint64_t(numbers[0]), numbers[1], numbers[2]}] = {numbers[3], false};
    }
    if (lines.size() > 20'000) Attempt("checksums of downloads", [this] { ForgetWhatIsGone(); });
}

// Removes the checksums of files that no longer exist, since they would make the stored list longer and longer.
void FileSums::ForgetWhatIsGone() {
    Sums here;
    std::string lines;
    for (const fs::path& file : FilesBelow(GamePath::writableAssetBundlePath))
        if (auto sum = known_.extract(StateOf(file.string()))) {
            lines += LineOf(sum.key(), sum.mapped().crc);
            here.insert(std::move(sum));
        }
    known_ = std::move(here);
    WriteAtomically(Record(), lines);
}

bool FileSums::Match(const std::string& file, const AssetBundleInfo& info, bool anew) {
    const State state = StateOf(file);
    if (!state.Fits(info)) return false;
    if (!CanTest(info)) return true;
    if (const Sum* sum = Find(known_, state, info, anew)) return sum->crc == info.crc;
    const Reading reading = Read(file);
    Note({reading});
    return reading.crc == info.crc;
}

bool FileSums::Knows(const std::string& file) const {
    const auto found = known_.find(StateOf(file));
    return found != known_.end() && found->second.isOfThisRun;
}

bool FileSums::IsUnchanged(const std::string& file) const {
    const auto found = known_.find(StateOf(file));
    return found != known_.end() && Read(file).crc == found->second.crc;
}

// Reads the files on worker threads. These threads also check which files exist, since even that takes some time for
// thousands of files.
Sequence FileSums::Learn(FileSums* self, std::vector<AssetBundleInfoPtr> files, bool anew) {
    struct Work {
        std::vector<AssetBundleInfoPtr> files;
        std::vector<Reading> readings;  // two for each file: at its final and its temporary path
        Sums known;
        fs::path folder = GamePath::writableAssetBundlePath;
        std::atomic<size_t> next = 0;
    };
    std::erase_if(files, [](const AssetBundleInfoPtr& info) { return !CanTest(*info); });
    if (files.empty()) co_return;
    const auto work = std::make_shared<Work>();
    work->readings.resize(2 * files.size());
    work->files = std::move(files);
    work->known = self->known_;
    std::vector<JobHandle> jobs;
    for (size_t i = 0; i < std::min(work->readings.size(), ThreadPool::Shared().size()); ++i)
        jobs.push_back(ThreadPool::Shared().Start([work, anew](const Job& job) {
            for (size_t at; !job.cancelled() && (at = work->next++) < work->readings.size();) {
                const AssetBundleInfo& info = *work->files[at / 2];
                std::string file = JoinInside(work->folder, info.filePath).string();
                if (at % 2 != 0) file = KilnWebRequestFileDownloader::TemporaryPath(file, info.crc);
                const State state = StateOf(file);
                if (state.Fits(info) && !Find(work->known, state, info, anew)) work->readings[at] = Read(file);
            }
        }));
    for (const JobHandle& job : jobs) co_await job;
    self->Note(work->readings);
}

std::string FileSums::LineOf(const State& state, int64_t crc) {
    return fmt::format("{} {} {} {}\n", state.id, state.size, state.date, crc);
}

FileSums::State FileSums::StateOf(const std::string& file) {
    struct stat info;
    if (stat(file.c_str(), &info) != 0 || !S_ISREG(info.st_mode)) return {};
    return {info.st_ino, info.st_size, int64_t(info.st_mtim.tv_sec) * 1'000'000'000 + info.st_mtim.tv_nsec};
}

FileSums::Reading FileSums::Read(const std::string& file) {
    Reading reading{StateOf(file), {}};
    try {
        reading.crc = Crc32OfFile(file);
    } catch (const std::exception&) {  // an unreadable file counts as damaged
    }
    return reading;
}

const FileSums::Sum* FileSums::Find(const Sums& known, const State& state, const AssetBundleInfo& info, bool anew) {
    const auto found = known.find(state);
    if (found == known.end()) return nullptr;
    const Sum& sum = found->second;
    return sum.isOfThisRun || (!anew && sum.crc == info.crc) ? &sum : nullptr;
}

void FileSums::Note(const std::vector<Reading>& readings) {
    std::string lines;
    for (auto& [state, crc] : readings) {
        if (!crc) continue;
        const auto [known, isNew] = known_.try_emplace(state);
        if (isNew || known->second.crc != *crc) lines += LineOf(state, *crc);
        known->second = {*crc, true};
    }
    if (lines.empty()) return;
    Attempt("checksums of downloads", [&] {
        MakeWayFor(Record());
        AppendToFile(Record(), AsBytes(lines));
    });
}

}  // namespace client
