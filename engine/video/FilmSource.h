// The bytes of a video, from a file or a web server. Only this folder includes this header.
//
//     FilmSource source(address, stop);
//     FilmSource::Reader reader(source);
//     FilmSource::Format format = source.Open(reader);
//
// A video from a server is downloaded only once, however often it is opened. The download never rests, since a server
// would end a connection that waits for a paused video.
#pragma once

extern "C" {
#include <libavformat/avformat.h>
}

#include <condition_variable>
#include <thread>

#include "engine/video/FilmParts.h"

namespace engine {

class FilmSource {
public:
    using Format = std::unique_ptr<AVFormatContext, FreeBy<avformat_close_input>>;

    // Reads the download for FFmpeg. Each opened video needs one, which must outlive it.
    class Reader {
    public:
        explicit Reader(FilmSource& source);
        ~Reader();
        Reader(const Reader&) = delete;

    private:
        friend class FilmSource;
        int Read(std::span<uint8_t> into);
        int ReadFarAhead(std::span<uint8_t> into);
        int64_t Seek(int64_t place, int whence);

        FilmSource& source_;
        AVIOContext* context_ = nullptr;  // null for files
        AVIOContext* ahead_ = nullptr;    // a connection for parts that are far ahead of the download
        int64_t at_ = 0;
    };

    // Setting `stop` makes waiting for a server fail at once. It must be set before this object ends.
    FilmSource(std::string address, std::atomic<bool>& stop);
    ~FilmSource();
    FilmSource(const FilmSource&) = delete;

    // Opens the video from its beginning, on any thread.
    Format Open(Reader& reader);

private:
    AVDictionary* Options() const;
    AVIOInterruptCB Interrupt() const;
    int Connect(AVIOContext*& server) const;
    void Download();

    const std::string address_;
    std::atomic<bool>& stop_;
    // Only for videos from the web:
    int file_ = -1;                                // temporary file with the bytes downloaded so far
    std::atomic<bool> hasRanges_ = false;          // whether the server can send a part of the video
    std::atomic<int64_t> size_ = AVERROR(ENOSYS);  // of the whole video, if the server tells it
    std::mutex lock_;
    std::condition_variable changed_;
    int64_t fetched_ = 0;
    int end_ = 0;  // FFmpeg's code for the reason why the download has ended; 0 until then
    std::thread thread_;
};

}  // namespace engine
