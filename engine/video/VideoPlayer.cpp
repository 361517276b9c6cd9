#include "engine/video/VideoPlayer.h"

#include "engine/core/Log.h"
#include "engine/core/NamedOperation.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/jobs/ThreadPool.h"
#include "engine/render/Renderer.h"
#include "engine/ui/UIImage.h"
#include "engine/web/WebRequest.h"

namespace engine {

void RegisterVideoTypes() {
    Register<VideoPlayer>("engine.VideoPlayer").Saved("volume_");
    AddOperation<&VideoPlayer::Prepare>("Prepare");
    AddOperation<&VideoPlayer::Play>("Play");
    AddOperation<&VideoPlayer::Pause>("Pause");
    AddOperation<&VideoPlayer::Stop>("Stop");
}

// The end of a decoder waits for its threads, and these for the server. The thread pool does that, so that no frame has to.
static std::shared_ptr<VideoDecoder> Decode(const std::string& address) {
    return {new VideoDecoder(address), [](VideoDecoder* ended) {
                ThreadPool::Shared().Start([held = std::shared_ptr<VideoDecoder>(ended)](const Job&) {});
            }};
}

void VideoPlayer::Prepare() {
    decoder_ = Decode(url.starts_with("file://") ? url.substr(7) : url);
    prepared_ = url;
    texture_ = nullptr;
    if (sound_) sound_->SetClip(nullptr);  // stops the previous video's sound
    time_ = 0;
    reported_ = false;
    if (painted_ && !playing_) Paint();  // removes the last picture of the previous video
}

void VideoPlayer::Play() {
    if (!decoder_ || hasFailed() || prepared_ != url) Prepare();
    playing_ = true;
    if (sound_) sound_->UnPause();
}

void VideoPlayer::Pause() {
    playing_ = false;
    if (sound_) sound_->Pause();
}

void VideoPlayer::Stop() {
    playing_ = false;
    time_ = 0;
    if (sound_) sound_->Stop();
    if (decoder_) decoder_->Rewind();
}

void VideoPlayer::OnDisable() {
    Stop();
    if (sound_) sound_->SetClip(nullptr);  // It may outlive this player, and would keep the decoder.
}

void VideoPlayer::SetVolume(float volume) {
    volume_ = volume;
    if (sound_) sound_->volume = volume;
}

namespace {

// Gives the sound of a video to the mixer, as the decoder produces it.
class FilmSoundReader : public SoundReader {
public:
    explicit FilmSoundReader(std::shared_ptr<VideoDecoder> decoder) : decoder_(std::move(decoder)) {}
    void Seek(int64_t sample) override { next_ = sample; }
    size_t Read(std::span<int16_t> samples) override { return decoder_->ReadSound(next_, samples); }
    std::shared_ptr<SoundReader> OpenAgain() const override { return std::make_shared<FilmSoundReader>(decoder_); }

private:
    std::shared_ptr<VideoDecoder> decoder_;
    int64_t next_ = 0;
};

}  // namespace

void VideoPlayer::StartSound() {
    if (!decoder_->hasSound()) return;
    if (!sound_) {
        sound_ = &sceneObject().AddComponent<AudioSource>([](AudioSource& made) { made.playOnAwake = false; });
        sound_->volume = volume_;
    }
    if (!sound_->clip())
        sound_->SetClip(AudioClip::From({std::make_shared<FilmSoundReader>(decoder_), VideoDecoder::channels,
                                         VideoDecoder::frequency, std::numeric_limits<int>::max()}));
    sound_->Play();
}

void VideoPlayer::Update() {
    // A phone may discard all textures while the video is paused: upload the current picture again.
    if (texture_ && drawnFor_ != Device::generation()) Show();
    if (hasFailed() && !std::exchange(reported_, true)) {
        LogWarning("film \"{}\" can't be shown: {}", WithoutQuery(url), decoder_->error());
        Stop();
        if (painted_) Paint();
    }
    if (!playing_ || !isPrepared() || IsWaiting()) return;
    const auto isHeard = [&] { return sound_ && sound_->isPlaying(); };
    if (time_ == 0 && !isHeard()) StartSound();
    if (isHeard()) time_ = sound_->time();  // The pictures follow the sound. Its time is that of the last frame.
    time_ += Time::unscaledDelta();
    ShowLatest();
    if (!decoder_->ended() || time_ < decoder_->length()) return;
    const bool again = loop;
    Stop();
    if (again) Play();
}

bool VideoPlayer::IsWaiting() {
    waits_ = decoder_->MustWait(waits_);
    if (sound_) waits_ ? sound_->Pause() : sound_->UnPause();
    return waits_;
}

void VideoPlayer::ShowLatest() {
    std::optional<VideoDecoder::Picture> picture = decoder_->Take(time_);
    if (!picture) return;
    pixels_ = std::move(picture->pixels);
    if (!texture_) {
        texture_ = MakeAsset<Texture>(decoder_->width(), decoder_->height());
        texture_->SetReadable(false);
        texture_->SetWrap(TextureWrap::Clamp);
        Paint();
    }
    Show();
}

void VideoPlayer::Show() {
    drawnFor_ = Device::generation();
    texture_->Write({0, 0, texture_->width(), texture_->height()}, pixels_);
}

void VideoPlayer::Paint() {
    const Strong<Texture> last = std::exchange(painted_, texture_);
    // returns whether other code has set another texture meanwhile, such as a poster
    const auto isOthers = [&](const Texture* shown) { return !texture_ && shown != last.get(); };
    if (auto* image = sceneObject().GetComponent<RawImage>()) {
        if (!isOthers(image->texture())) image->SetTexture(texture_.get());
        return;
    }
    auto* renderer = sceneObject().GetComponent<Renderer>();
    if (!renderer) return;
    PropertyBlock block;
    renderer->GetPropertyBlock(block);
    if (isOthers(block.GetTexture("_MainTex"))) return;
    texture_ ? block.SetTexture("_MainTex", texture_.get()) : block.Remove("_MainTex");
    renderer->SetPropertyBlock(&block);
}

}  // namespace engine
