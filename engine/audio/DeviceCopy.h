// The audio device's copy of a clip. It grows by one buffer per frame while the clip is already playing, since
// converting a whole song at once would delay the frame.
#pragma once

#include "engine/Common.h"

namespace engine {

class AudioClip;

class DeviceCopy {
public:
    // Adds the next buffer, unless the copy is complete.
    void Grow(const AudioClip& clip, bool mixesToOne, int device);
    bool IsComplete(const AudioClip& clip) const;
    float length(const AudioClip& clip) const;  // length of the part that has been copied so far, in seconds
    const std::vector<uint32_t>& buffers() const { return buffers_; }
    void Release(int device);

private:
    int device_ = 0;  // number of the opened device that owns the buffers
    std::vector<uint32_t> buffers_;
    size_t taken_ = 0;  // how many of the clip's samples the buffers contain
};

}  // namespace engine
