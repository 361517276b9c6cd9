#include "engine/audio/SoundFile.h"

#include <sndfile.h>

#include "engine/core/Errors.h"

namespace engine {

static constexpr int maxFrequency = 1'000'000;  // buffers are as long as a part of a second

SoundFile::SoundFile(std::shared_ptr<const Bytes> file, std::string name)
    : file_(std::move(file)), name_(std::move(name)), decoder_(nullptr, sf_close) {
    const SF_INFO info = Open();
    if ((info.format & SF_FORMAT_TYPEMASK) == SF_FORMAT_MPEG) {
        // If an MP3 file doesn't state its length, the library estimates it by the file's size, and reads no further. So it
        // is told that the file is far longer.
        end_ = StatesLength() ? End::AsItIs : End::FarAway;
        Open();
    }
    if (info.channels < 1 || info.channels > 2)
        throw FormatError(
            fmt::format("sound \"{}\" has {} channels, but only mono and stereo are supported", name_, info.channels));
    if (info.frames <= 0 || info.frames > maxSamples / info.channels || info.samplerate > maxFrequency)
        throw FormatError(fmt::format("sound \"{}\" can't be loaded with {} samples in {} channels at {} Hz", name_,
                                      info.frames, info.channels, info.samplerate));
    channels_ = info.channels;
    frequency_ = info.samplerate;
    if (end_ == End::AsItIs) length_ = info.frames;
}

// When the library can't find the end of an MP3 file, it only knows the length if the file states it. Otherwise, some
// versions fail.
bool SoundFile::StatesLength() {
    end_ = End::Hidden;
    try {
        return Open().frames != SF_COUNT_MAX;
    } catch (const FormatError&) {
        return false;
    }
}

SF_INFO SoundFile::Open() {
    static SF_VIRTUAL_IO memoryFile{
        [](void* user) { return sf_count_t(From(user).file_->size()); },
        [](sf_count_t offset, int whence, void* user) {
            SoundFile& self = From(user);
            if (whence == SEEK_END && self.end_ == End::Hidden) return sf_count_t(-1);
            const sf_count_t size = sf_count_t(self.file_->size()) * (self.end_ == End::FarAway ? 100 : 1);
            const sf_count_t base = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? self.at_ : size;
            return sf_count_t(self.at_ = std::clamp<sf_count_t>(base + offset, 0, size));
        },
        [](void* into, sf_count_t count, void* user) {
            SoundFile& self = From(user);
            const sf_count_t rest = sf_count_t(self.file_->size()) - self.at_;
            if (rest < 0) {  // looks for a title at the end that is far away
                std::memset(into, 0, size_t(count));
            } else {
                count = std::min(count, rest);
                std::copy_n(self.file_->begin() + self.at_, count, static_cast<uint8_t*>(into));
            }
            self.at_ += count;
            return count;
        },
        [](const void*, sf_count_t, void*) { return sf_count_t(0); },
        [](void* user) { return sf_count_t(From(user).at_); },
    };
    SF_INFO info{};
    at_ = 0;
    decoder_.reset(sf_open_virtual(&memoryFile, SFM_READ, &info, this));
    if (!decoder_) throw FormatError(fmt::format("sound \"{}\": {}", name_, sf_strerror(nullptr)));
    return info;
}

void SoundFile::Seek(int64_t sample) {
    sf_seek(decoder_.get(), sample, SEEK_SET);
}

// The library's own conversion to 16 bits doesn't limit samples that are too loud, which would crackle.
size_t SoundFile::Read(std::span<int16_t> samples) {
    decoded_.resize(samples.size());
    const sf_count_t read = sf_read_float(decoder_.get(), decoded_.data(), sf_count_t(samples.size()));
    const size_t count = size_t(read > 0 ? read - read % channels_ : 0);  // Damaged files can end between two channels.
    std::transform(decoded_.begin(), decoded_.begin() + ptrdiff_t(count), samples.begin(), ToSoundSample);
    return count;
}

std::shared_ptr<SoundReader> SoundFile::OpenAgain() const {
    return std::make_shared<SoundFile>(file_, name_);
}

}  // namespace engine
