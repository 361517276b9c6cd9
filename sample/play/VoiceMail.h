// Stands in for the service that carries voice messages. Keeps each recording in a folder, under its MD5 checksum, and
// returns it unchanged. Speech isn't recognised: the text of every message is a note symbol. For ids that begin with
// "villager" it generates a voice.
//
//     VoiceMail voices(folder);
//     engine::VoiceService::Provide(&voices);
#pragma once

#include "engine/audio/AudioSource.h"
#include "engine/audio/SpeechServices.h"
#include "engine/files/Files.h"

namespace sample {

using namespace engine;

class VoiceMail : public VoiceService {
public:
    explicit VoiceMail(fs::path folder) : folder_(std::move(folder)) {}
    ~VoiceMail() override { Provide(nullptr); }

    int SetAppInfo(const std::string&, const std::string&, const std::string&) override { return 0; }
    int Init() override { return 0; }
    bool isInitialised() const override { return true; }
    int ApplyMessageKey(int) override { return Later(Finished::KeyApplied, 0); }

    int StartRecording(const std::string& path) override;
    int StopRecording() override;
    int Upload(const std::string& path, int timeoutMs) override;
    int Download(const std::string& fileId, const std::string& path, int timeoutMs) override;
    int Play(const std::string& path) override;
    int StopPlaying() override;
    int ToText(const std::string& fileId, int language, int timeoutMs) override;
    void Poll() override;

private:
    enum : int { noMicrophone = 1, noSuchVoice = 2, unreadable = 3 };
    struct Answer {
        Finished what;
        int code;
        std::string fileId, text;
    };
    int Later(Finished what, int code, std::string fileId = {}, std::string text = {});
    AudioSource& Mouth();

    fs::path folder_;
    std::string recording_;
    std::vector<Answer> answers_;
    Ref<AudioSource> mouth_;
    bool isPlaying_ = false;
};

}  // namespace sample
