// What the sound device keeps of a clip. A worker converts long clips, and the device takes them over in pieces, one a
// frame: a whole song at once would hold up the picture.
//
//     if (copy.Advance({samples, 2, 44100}, false, device)) alSourceQueueBuffers(source, copy.buffers()...);
#pragma once

#include "engine/Common.h"

namespace engine {

class Job;

class DeviceCopy {
public:
    struct Source {
        std::shared_ptr<const std::vector<float>> samples;
        int channels, frequency;
    };
    // Called once a frame for as long as somebody wants to hear the clip. Returns true when all of it is there.
    bool Advance(const Source& source, bool mixesToOne, int device);
    const std::vector<uint32_t>& buffers() const { return buffers_; }
    void Release(int device);

private:
    using Converted = std::vector<int16_t>;
    static Converted Convert(const Source& source, bool mixesToOne);
    void TakePiece(int format, int frequency);

    int device_ = 0;  // the opened device that the buffers belong to
    std::vector<uint32_t> buffers_;
    std::shared_ptr<Converted> converted_;  // null when all of it is there
    size_t taken_ = 0;
    std::shared_ptr<Job> conversion_;
};

}  // namespace engine
