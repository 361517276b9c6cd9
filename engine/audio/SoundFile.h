// Decodes a sound file in memory: WAV, OGG and the other formats of libsndfile.
#pragma once

#include "engine/audio/SoundReader.h"
#include "engine/files/Bytes.h"

struct SF_INFO;
struct sf_private_tag;

namespace engine {

class SoundFile : public SoundReader {
public:
    static constexpr int64_t maxSamples = 64 << 20;  // the largest sound that is played: 12 minutes in stereo
    // Throws FormatError, with `name` in its text, if the sound can't be played.
    SoundFile(std::shared_ptr<const Bytes> file, std::string name);
    SoundFile(const SoundFile&) = delete;

    int channels() const { return channels_; }
    int frequency() const { return frequency_; }
    // Samples per channel. Some MP3 files don't state it, and have to be read to their end.
    std::optional<int64_t> length() const { return length_; }
    void Seek(int64_t sample) override;
    size_t Read(std::span<int16_t> samples) override;
    std::shared_ptr<SoundReader> OpenAgain() const override;

private:
    static SoundFile& From(void* user) { return *static_cast<SoundFile*>(user); }
    enum class End { AsItIs, Hidden, FarAway };
    SF_INFO Open();
    bool StatesLength();

    const std::shared_ptr<const Bytes> file_;
    const std::string name_;
    int64_t at_ = 0;         // position in `file_`
    End end_ = End::AsItIs;  // where the library finds the end of the file
    int channels_ = 1, frequency_ = 0;
    std::optional<int64_t> length_;
    std::unique_ptr<sf_private_tag, int (*)(sf_private_tag*)> decoder_;
    std::vector<float> decoded_;
};

}  // namespace engine
