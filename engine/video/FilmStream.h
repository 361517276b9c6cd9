// Decodes the frames of a video's sound track or picture track. Only this folder includes this header.
//
//     FilmStream sound(source, AVMEDIA_TYPE_AUDIO);
//     sound.ForEachFrame([&](const AVFrame& frame, double time, double length) { ...; return goesOn; });
#pragma once

extern "C" {
#include <libavcodec/avcodec.h>
}

#include "engine/video/FilmSource.h"

namespace engine {

class FilmStream {
public:
    // Throws FormatError if there is no decoder for the track.
    FilmStream(FilmSource& source, AVMediaType kind);

    bool isThere() const { return stream_ != nullptr; }
    AVCodecContext& codec() const { return *codec_; }
    double statedLength() const;  // Returns the length of the video in seconds, as its header states it; 0 if unknown.
    // Returns how many clockwise quarter turns bring the pictures upright: phones film in the orientation in which they
    // are held.
    int quarterTurns() const;
    // Calls `use` for each frame, with the frame's time from the beginning of the video and its duration, both in
    // seconds. Stops and returns false as soon as `use` returns false.
    bool ForEachFrame(const std::function<bool(const AVFrame&, double, double)>& use);

private:
    using Codec = std::unique_ptr<AVCodecContext, FreeBy<avcodec_free_context>>;
    double TimeOf(const AVFrame& frame) const;
    double LengthOf(const AVFrame& frame) const;

    FilmSource::Reader reader_;
    FilmSource::Format format_;
    AVStream* stream_ = nullptr;
    Codec codec_;
    double next_ = 0;  // time of the next frame, in case it carries no time stamp
};

}  // namespace engine
