#include "engine/video/VideoDecoder.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/channel_layout.h>
#include <libavutil/imgutils.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

#include "engine/core/Errors.h"

namespace engine {
namespace {

constexpr size_t picturesAhead = 6;
constexpr size_t mostSamples = size_t(VideoDecoder::frequency) * VideoDecoder::channels * 60 * 20;
constexpr int largestSide = 4096;

template <auto Free>
struct FreeBy {
    template <class T>
    void operator()(T* thing) const {
        Free(&thing);
    }
};
using Format = std::unique_ptr<AVFormatContext, FreeBy<avformat_close_input>>;
using Codec = std::unique_ptr<AVCodecContext, FreeBy<avcodec_free_context>>;
using Frame = std::unique_ptr<AVFrame, FreeBy<av_frame_free>>;
using Packet = std::unique_ptr<AVPacket, FreeBy<av_packet_free>>;
using Resampler = std::unique_ptr<SwrContext, FreeBy<swr_free>>;

std::string Reason(int code) {
    char text[AV_ERROR_MAX_STRING_SIZE] = {};
    av_strerror(code, text, sizeof text);
    return text;
}

void Check(int code) {
    if (code < 0) throw FormatError(Reason(code));
}

// Films come from files and web servers, never by what else an address could name. A server that falls silent fails.
Format Open(const std::string& address, std::atomic<bool>& stop) {
    AVDictionary* options = nullptr;
    av_dict_set(&options, "protocol_whitelist", "file,http,https,tcp,tls", 0);
    av_dict_set(&options, "tls_verify", "1", 0);         // as all web requests do
    av_dict_set(&options, "rw_timeout", "15000000", 0);  // microseconds
    AVFormatContext* format = avformat_alloc_context();
    format->interrupt_callback = {[](void* asked) { return int(*static_cast<std::atomic<bool>*>(asked)); }, &stop};
    int code = avformat_open_input(&format, address.c_str(), nullptr, &options);
    av_dict_free(&options);
    Check(code);
    Format held(format);
    Check(avformat_find_stream_info(format, nullptr));
    return held;
}

Codec CodecFor(const AVFormatContext& format, int stream) {
    const AVCodecParameters* parameters = format.streams[stream]->codecpar;
    const AVCodec* decoder = avcodec_find_decoder(parameters->codec_id);
    if (!decoder) throw FormatError("there is no decoder for it");
    Codec codec(avcodec_alloc_context3(decoder));
    Check(avcodec_parameters_to_context(codec.get(), parameters));
    Check(avcodec_open2(codec.get(), decoder, nullptr));
    return codec;
}

template <class Use>
void ForEachFrame(AVFormatContext& format, AVCodecContext& codec, int stream, Use use) {
    Packet packet(av_packet_alloc());
    Frame frame(av_frame_alloc());
    for (bool more = true; more;) {
        int read = av_read_frame(&format, packet.get());
        more = read >= 0;
        if (more && packet->stream_index != stream) {
            av_packet_unref(packet.get());
            continue;
        }
        avcodec_send_packet(&codec, more ? packet.get() : nullptr);  // a broken packet costs its own frames
        if (more) av_packet_unref(packet.get());
        while (avcodec_receive_frame(&codec, frame.get()) >= 0)
            if (!use(*frame)) return;
    }
}

std::vector<float> ReadSound(const std::string& address, std::atomic<bool>& stop) {
    Format format = Open(address, stop);
    int stream = av_find_best_stream(format.get(), AVMEDIA_TYPE_AUDIO, -1, -1, nullptr, 0);
    if (stream < 0) return {};
    Codec codec = CodecFor(*format, stream);
    AVChannelLayout stereo = AV_CHANNEL_LAYOUT_STEREO;
    SwrContext* made = nullptr;
    Check(swr_alloc_set_opts2(&made, &stereo, AV_SAMPLE_FMT_FLT, VideoDecoder::frequency, &codec->ch_layout,
                              codec->sample_fmt, codec->sample_rate, 0, nullptr));
    Resampler resampler(made);
    Check(swr_init(made));
    std::vector<float> samples;
    ForEachFrame(*format, *codec, stream, [&](const AVFrame& frame) {
        int room = swr_get_out_samples(made, frame.nb_samples);
        size_t before = samples.size();
        samples.resize(before + size_t(room) * VideoDecoder::channels);
        auto* out = reinterpret_cast<uint8_t*>(samples.data() + before);
        int written = swr_convert(made, &out, room, const_cast<const uint8_t**>(frame.extended_data), frame.nb_samples);
        samples.resize(before + size_t(std::max(written, 0)) * VideoDecoder::channels);
        return !stop && samples.size() < mostSamples;
    });
    return samples;
}

}  // namespace

VideoDecoder::VideoDecoder(std::string address) : address_(std::move(address)) {
    thread_ = std::thread([this] { Run(); });
}

VideoDecoder::~VideoDecoder() {
    {
        std::scoped_lock guard(lock_);
        stop_ = true;
    }
    changed_.notify_all();
    thread_.join();
}

std::string VideoDecoder::error() const {
    std::scoped_lock guard(lock_);
    return error_;
}

void VideoDecoder::Run() {
    try {
        av_log_set_level(AV_LOG_QUIET);
        samples_ = ReadSound(address_, stop_);
        for (bool again = true; again;) {
            Decode();
            std::unique_lock guard(lock_);
            ended_ = !rewind_;
            changed_.wait(guard, [this] { return stop_ || rewind_; });
            again = !stop_;
            rewind_ = false;
            pictures_.clear();
            ended_ = false;
        }
    } catch (const std::exception& e) {
        std::scoped_lock guard(lock_);
        error_ = e.what();
        state_ = State::Failed;
    }
}

void VideoDecoder::Decode() {
    Format format = Open(address_, stop_);
    int stream = av_find_best_stream(format.get(), AVMEDIA_TYPE_VIDEO, -1, -1, nullptr, 0);
    if (stream < 0) throw FormatError("there is no picture in it");
    Codec codec = CodecFor(*format, stream);
    if (codec->width < 1 || codec->height < 1 || codec->width > largestSide || codec->height > largestSide)
        throw FormatError(fmt::format("{}x{} pixels are too many", codec->width, codec->height));
    width_ = codec->width;
    height_ = codec->height;
    length_ = format->duration > 0 ? double(format->duration) / AV_TIME_BASE : 0;
    const double tick = av_q2d(format->streams[stream]->time_base);
    SwsContext* scaler = nullptr;
    ForEachFrame(*format, *codec, stream, [&](const AVFrame& frame) {
        scaler = sws_getCachedContext(scaler, frame.width, frame.height, AVPixelFormat(frame.format), width_, height_,
                                      AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr);
        if (!scaler) return false;
        Picture picture{std::max(0.0, double(frame.best_effort_timestamp) * tick),
                        std::vector<uint8_t>(size_t(width_) * size_t(height_) * 4)};
        // Written upside down: the engine's rows run from below.
        uint8_t* rows[4] = {picture.pixels.data() + size_t(width_) * 4 * size_t(height_ - 1), nullptr, nullptr,
                            nullptr};
        int steps[4] = {-width_ * 4, 0, 0, 0};
        sws_scale(scaler, frame.data, frame.linesize, 0, frame.height, rows, steps);
        std::unique_lock guard(lock_);
        changed_.wait(guard, [this] { return stop_ || rewind_ || pictures_.size() < picturesAhead; });
        if (stop_ || rewind_) return false;
        pictures_.push_back(std::move(picture));
        state_ = State::Ready;
        return true;
    });
    sws_freeContext(scaler);
    if (!stop_ && state_ != State::Ready) throw FormatError("no picture could be read");
}

std::optional<VideoDecoder::Picture> VideoDecoder::Take(double time) {
    std::optional<Picture> latest;
    std::scoped_lock guard(lock_);
    while (!pictures_.empty() && pictures_.front().time <= time) {
        latest = std::move(pictures_.front());
        pictures_.pop_front();
    }
    if (latest) changed_.notify_all();
    return latest;
}

void VideoDecoder::Rewind() {
    {
        std::scoped_lock guard(lock_);
        rewind_ = true;
        pictures_.clear();
    }
    changed_.notify_all();
}

}  // namespace engine
