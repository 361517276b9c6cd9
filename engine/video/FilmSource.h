// Where a film's bytes come from: a file, or a web server, which is asked once however often the film is opened. Only
// this folder includes it.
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

    // Whoever waits for a server gives up once `stop` is set.
    FilmSource(std::string address, std::atomic<bool>& stop);
    ~FilmSource();
    FilmSource(const FilmSource&) = delete;

    // From its beginning. One at a time.
    Format Open();

private:
    AVDictionary* Options() const;
    AVIOInterruptCB Interrupt() const;
    void AskServer();
    int Read(std::span<uint8_t> into);
    int64_t Seek(int64_t place, int whence);

    const std::string address_;
    std::atomic<bool>& stop_;
    AVIOContext *server_ = nullptr, *reader_ = nullptr;  // of a film from the web; the library reads through the second
    int fetchedFile_ = -1;                               // what has come of it
    int64_t fetched_ = 0, at_ = 0;
};

}  // namespace engine
