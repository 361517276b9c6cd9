// The frames of a film's sound or of its picture. Only this folder includes it.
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
    // Throws FormatError when nobody can decode it.
    FilmStream(FilmSource& source, AVMediaType kind);

    bool isThere() const { return stream_ != nullptr; }
    AVCodecContext& codec() const { return *codec_; }
    double statedLength() const;  // of the film in seconds; 0: unknown
    int quarterTurns() const;     // clockwise, until its pictures stand upright: phones film as they are held
    // `use` gets each frame with its time from the film's beginning and its length, in seconds, and answers whether it
    // wants more. False when it didn't.
    bool ForEachFrame(const std::function<bool(const AVFrame&, double, double)>& use);

private:
    using Codec = std::unique_ptr<AVCodecContext, FreeBy<avcodec_free_context>>;
    double TimeOf(const AVFrame& frame) const;
    double LengthOf(const AVFrame& frame) const;

    FilmSource::Format format_;
    AVStream* stream_ = nullptr;
    Codec codec_;
    double next_ = 0;  // where a frame stands that doesn't say it
};

}  // namespace engine
