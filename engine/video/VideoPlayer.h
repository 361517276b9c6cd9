// Plays a video on the RawImage or Renderer of its own object. To show it elsewhere, use texture().
//
//     player.url = "file:///films/opening.mp4";
//     player.Prepare();
//     ...  if (player.isPrepared()) player.Play();
//
// A video that is missing or damaged never becomes prepared; one log entry tells why.
#pragma once

#include "engine/audio/AudioSource.h"
#include "engine/render/Texture.h"
#include "engine/video/VideoDecoder.h"

namespace engine {

class VideoPlayer : public Component {
public:
    // A path, or an address with file, http or https; a change takes effect at the next call of Play or Prepare.
    std::string url;
    bool loop = false;

    void Prepare();
    bool isPrepared() const { return decoder_ && decoder_->state() == VideoDecoder::State::Ready; }
    bool hasFailed() const { return decoder_ && decoder_->state() == VideoDecoder::State::Failed; }
    void Play();  // starts as soon as the video is prepared
    void Pause();
    void Stop();
    bool isPlaying() const { return playing_; }
    float time() const { return float(time_); }
    float length() const { return isPrepared() ? float(decoder_->length()) : 0; }
    float volume() const { return volume_; }
    void SetVolume(float volume);
    Texture* texture() const { return texture_.get(); }  // null before the first picture

    void Update() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(VideoPlayer, (Component), (url, loop), (), (volume_))

private:
    bool IsWaiting();
    void ShowLatest();
    void Show();
    void Paint();
    void StartSound();

    std::shared_ptr<VideoDecoder> decoder_;
    std::string prepared_;  // the `url` that `decoder_` was created for
    // `painted_`: the texture that was set on the object's image or renderer; may still be that of the previous video
    Strong<Texture> texture_, painted_;
    std::vector<uint8_t> pixels_;  // pixels of the latest picture
    uint32_t drawnFor_ = 0;        // Device::generation at the last upload
    Ref<AudioSource> sound_;
    double time_ = 0;
    float volume_ = 1;
    bool playing_ = false, reported_ = false;
    bool waits_ = false;  // for a slow server
};

void RegisterVideoTypes();

}  // namespace engine
