// The bytes of a video, from a file or a web server. From a server they are downloaded only once, however often the
// video is opened. Only this folder includes this header.
//
//     FilmSource source(address, stop);
//     FilmSource::Format format = source.Open();
#pragma once

extern "C" {
#include <libavformat/avformat.h>
}

#include "engine/video/FilmParts.h"

namespace engine {

class FilmSource {
public:
    using Format = std::unique_ptr<AVFormatContext, FreeBy<avformat_close_input>>;

    // Setting `stop` from another thread makes waiting for a server fail at once.
    FilmSource(std::string address, std::atomic<bool>& stop);
    ~FilmSource();
    FilmSource(const FilmSource&) = delete;

    // Opens the video from its beginning. Only one result may be in use at a time.
    Format Open();

private:
    AVDictionary* Options() const;
    AVIOInterruptCB Interrupt() const;
    void AskServer();
    int Read(std::span<uint8_t> into);
    int64_t Seek(int64_t place, int whence);

    const std::string address_;
    std::atomic<bool>& stop_;
    // Only for videos from the web: the download, and the reader given to FFmpeg.
    AVIOContext *server_ = nullptr, *reader_ = nullptr;
    int fetchedFile_ = -1;  // temporary file with the bytes downloaded so far
    int64_t fetched_ = 0, at_ = 0;
};

}  // namespace engine
