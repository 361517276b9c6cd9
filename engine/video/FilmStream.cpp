#include "engine/video/FilmStream.h"

extern "C" {
#include <libavutil/display.h>
}

namespace engine {

using Frame = std::unique_ptr<AVFrame, FreeBy<av_frame_free>>;
using Packet = std::unique_ptr<AVPacket, FreeBy<av_packet_free>>;

FilmStream::FilmStream(FilmSource& source, AVMediaType kind) : reader_(source), format_(source.Open(reader_)) {
    const int number = av_find_best_stream(format_.get(), kind, -1, -1, nullptr, 0);
    if (number < 0) return;
    stream_ = format_->streams[number];
    const AVCodec* decoder = avcodec_find_decoder(stream_->codecpar->codec_id);
    if (!decoder) throw FormatError("its codec is not supported");
    codec_.reset(avcodec_alloc_context3(decoder));
    CheckFilm(avcodec_parameters_to_context(codec_.get(), stream_->codecpar));
    CheckFilm(avcodec_open2(codec_.get(), decoder, nullptr));
}

double FilmStream::statedLength() const {
    return format_->duration > 0 ? double(format_->duration) / AV_TIME_BASE : 0;
}

// Returns the matrix that a phone stores with its videos to say how it was held, or null if there is none.
static const int32_t* DisplayMatrix(const AVStream& stream) {
    size_t size = 0;
// FFmpeg 6.1 and later have av_packet_side_data_get; FFmpeg 8 no longer has av_stream_get_side_data.
#if LIBAVCODEC_VERSION_INT >= AV_VERSION_INT(60, 31, 102)
    const AVCodecParameters& codec = *stream.codecpar;
    const AVPacketSideData* found =
        av_packet_side_data_get(codec.coded_side_data, codec.nb_coded_side_data, AV_PKT_DATA_DISPLAYMATRIX);
    const uint8_t* matrix = found ? found->data : nullptr;
    if (found) size = found->size;
#else
    const uint8_t* matrix = av_stream_get_side_data(&stream, AV_PKT_DATA_DISPLAYMATRIX, &size);
#endif
    return size < 9 * sizeof(int32_t) ? nullptr : reinterpret_cast<const int32_t*>(matrix);
}

int FilmStream::quarterTurns() const {
    const int32_t* matrix = DisplayMatrix(*stream_);
    if (!matrix) return 0;
    const double degrees = av_display_rotation_get(matrix);  // counterclockwise
    return std::isfinite(degrees) ? int(std::lround(-degrees / 90) + 4) % 4 : 0;
}

bool FilmStream::ForEachFrame(const std::function<bool(const AVFrame&, double, double)>& use) {
    Packet packet(av_packet_alloc());
    Frame frame(av_frame_alloc());
    for (bool more = true; more;) {
        more = av_read_frame(format_.get(), packet.get()) >= 0;
        if (more && packet->stream_index != stream_->index) {
            av_packet_unref(packet.get());
            continue;
        }
        // An error is ignored, since only the frames in the broken packet are lost.
        avcodec_send_packet(codec_.get(), more ? packet.get() : nullptr);
        if (more) av_packet_unref(packet.get());
        while (avcodec_receive_frame(codec_.get(), frame.get()) >= 0) {
            const double time = TimeOf(*frame), length = LengthOf(*frame);
            next_ = time + length;
            if (!use(*frame, time, length)) return false;
        }
    }
    return true;
}

double FilmStream::TimeOf(const AVFrame& frame) const {
    if (frame.best_effort_timestamp == AV_NOPTS_VALUE) return next_;
    const double begin = format_->start_time == AV_NOPTS_VALUE ? 0 : double(format_->start_time) / AV_TIME_BASE;
    return std::max(0.0, double(frame.best_effort_timestamp) * av_q2d(stream_->time_base) - begin);
}

double FilmStream::LengthOf(const AVFrame& frame) const {
    if (frame.sample_rate > 0) return double(frame.nb_samples) / frame.sample_rate;
    const AVRational rate = av_guess_frame_rate(format_.get(), stream_, nullptr);
    return rate.num > 0 && rate.den > 0 ? 1 / av_q2d(rate) : 0.04;
}

}  // namespace engine
