// Shows a film on the RawImage or renderer of its own object. Who wants it elsewhere takes its texture.
//
//     player.url = "file:///films/opening.mp4";
//     player.Prepare();
//     ...  if (player.isPrepared()) player.Play();
//
// What is missing or broken never becomes prepared; one line in the log tells why. Track 0 is heard.
#pragma once

#include "engine/audio/AudioSource.h"
#include "engine/render/Texture.h"
#include "engine/video/VideoDecoder.h"

namespace engine {

class VideoPlayer : public Component {
public:
    std::string url;  // a path, or an address with file, http or https; another one counts from the next Play on
    bool loop = false;

    void Prepare();
    bool isPrepared() const { return decoder_ && decoder_->state() == VideoDecoder::State::Ready; }
    bool hasFailed() const { return decoder_ && decoder_->state() == VideoDecoder::State::Failed; }
    void Play();  // begins as soon as it is prepared
    void Pause();
    void Stop();
    bool isPlaying() const { return playing_; }
    float time() const { return float(time_); }
    float length() const { return isPrepared() ? float(decoder_->length()) : 0; }
    float volume() const { return volume_; }
    void SetVolume(float volume);
    Texture* texture() const { return texture_.get(); }  // none before the first picture

    void Update() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(VideoPlayer, (Component), (url, loop), (), (volume_))

private:
    void ShowLatest();
    void Show();
    void Paint();
    void StartSound();

    std::unique_ptr<VideoDecoder> decoder_;
    std::string prepared_;               // the address of its film
    Strong<Texture> texture_, painted_;  // the latter is what its object shows, perhaps of the last film
    std::vector<uint8_t> pixels_;        // the latest picture's
    uint32_t drawnFor_ = 0;              // the device's generation
    Ref<AudioSource> sound_;
    double time_ = 0;
    float volume_ = 1;
    bool playing_ = false, reported_ = false;
};

void RegisterVideoTypes();

}  // namespace engine
