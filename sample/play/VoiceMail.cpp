#include "sample/play/VoiceMail.h"

#include "engine/audio/Microphone.h"
#include "engine/core/SceneObject.h"
#include "engine/files/Checksum.h"

namespace sample {
namespace {

constexpr int frequency = 22050;

// Generates two seconds of babble, with another tune for each name.
Bytes Babble(std::string_view name) {
    std::vector<float> samples(size_t(frequency) * 2);
    const uint32_t seed = Crc32(AsBytes(name));
    float phase = 0;
    for (size_t i = 0; i < samples.size(); ++i) {
        const float time = float(i) / frequency;
        const auto syllable = uint32_t(time * 6);
        const float pitch = 170 + float((seed >> (syllable * 2 % 30)) % 5) * 28;
        phase += pitch / frequency;
        const float voice = std::sin(phase * 6.2832f) + 0.5f * std::sin(phase * 12.566f);
        samples[i] = 0.22f * voice * std::sin(std::fmod(time * 6, 1.0f) * 3.1416f);
    }
    return AudioClip::Encode(samples, 1, frequency);
}

}  // namespace

int VoiceMail::Later(Finished what, int code, std::string fileId, std::string text) {
    answers_.push_back({what, code, std::move(fileId), std::move(text)});
    return 0;
}

void VoiceMail::Poll() {
    if (isPlaying_ && !Mouth().isPlaying()) {
        isPlaying_ = false;
        Later(Finished::Played, 0);
    }
    for (const Answer& answer : std::exchange(answers_, {}))
        finished.Fire(answer.what, answer.code, answer.fileId, answer.text);
}

int VoiceMail::StartRecording(const std::string& path) {
    recording_ = path;
    return Microphone::Start(30, frequency) ? 0 : noMicrophone;
}

int VoiceMail::StopRecording() {
    const Strong<AudioClip> clip = Microphone::Stop();
    if (!clip) return noMicrophone;
    WriteAtomically(recording_, AudioClip::Encode(clip->samples(), clip->channels(), clip->frequency()));
    return 0;
}

int VoiceMail::Upload(const std::string& path, int) {
    const Bytes voice = ReadFile(path);
    const std::string id = Md5(voice);
    WriteAtomically(folder_ / id, voice);
    return Later(Finished::Uploaded, 0, id);
}

int VoiceMail::Download(const std::string& fileId, const std::string& path, int) {
    if (fileId.starts_with("villager")) {
        WriteAtomically(path, Babble(fileId));
        return Later(Finished::Downloaded, 0, fileId);
    }
    const bool isName = fileId.size() == 32 && fileId.find_first_not_of("0123456789abcdef") == fileId.npos;
    if (!isName || !fs::exists(folder_ / fileId)) return Later(Finished::Downloaded, noSuchVoice, fileId);
    WriteAtomically(path, ReadFile(folder_ / fileId));
    return Later(Finished::Downloaded, 0, fileId);
}

int VoiceMail::ToText(const std::string& fileId, int, int) {
    return Later(Finished::Recognised, 0, fileId, "♪");
}

AudioSource& VoiceMail::Mouth() {
    if (!mouth_) {
        SceneObject& object = SceneObject::Create("Voices");
        object.KeepAcrossScenes();
        mouth_ = &object.AddComponent<AudioSource>();
    }
    return *mouth_;
}

int VoiceMail::Play(const std::string& path) {
    try {
        Mouth().SetClip(AudioClip::Decode(ReadFile(path), path));
    } catch (const std::exception&) {
        return unreadable;
    }
    Mouth().Play();
    isPlaying_ = true;
    return 0;
}

int VoiceMail::StopPlaying() {
    Mouth().Stop();
    isPlaying_ = false;
    return 0;
}

}  // namespace sample
