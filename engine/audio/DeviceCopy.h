// The audio device's copy of a clip. A worker converts long clips, and the device receives them in pieces, one per
// frame, since a whole song at once would delay the frame.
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
    // Prepares the copy, and returns whether it is complete. Called each frame while a voice waits for the clip.
    bool Advance(const Source& source, bool mixesToOne, int device);
    const std::vector<uint32_t>& buffers() const { return buffers_; }
    void Release(int device);

private:
    using Converted = std::vector<int16_t>;
    static Converted Convert(const Source& source, bool mixesToOne);
    void TakePiece(int format, int frequency);

    int device_ = 0;  // number of the opened device that owns the buffers
    std::vector<uint32_t> buffers_;
    std::shared_ptr<Converted> converted_;  // null once the copy is complete
    size_t taken_ = 0;
    std::shared_ptr<Job> conversion_;
};

}  // namespace engine
