// Access to the voice service. Recordings are uploaded and converted to text, which the chat then sends. Voice messages
// of other players are downloaded and played, while the music is lowered.
//
//     std::string message;
//     if (!GVoiceCompoment::StartRecord(message)) Toast(message);
//     GVoiceCompoment::StartHand(5, true, eWorld, nullptr);       // the handler gets the recognised text
//
// Without a service, the functions report an error. Main thread; the service delivers its results once per frame.
#pragma once

#include "client/chat/records/ChatActorInfo.h"
#include "engine/audio/SpeechServices.h"
#include "engine/core/Component.h"

namespace client {

using GVoiceTranslatorCompleteHandler = std::function<void(const std::string& fileId, const std::string& text, int len,
                                                           bool isPublic, int channel, ChatActorInfo* target)>;

class GVoiceCompoment : public Component {
public:
    static bool IsPlaying() { return !playing_.empty(); }   // true while a voice message is downloaded or played
    static bool HasHanding() { return hand_.has_value(); }  // a recording is being uploaded or recognised

    static void Init();  // initialises the voice service; may be called again
    static bool GetApplyState() { return InitSuccess && ApplyKeySuccess; }

    // If these return false, `message` tells the player why.
    static bool StartRecord(std::string& message);
    static bool StopRecord(std::string& message);
    static std::string RecordFilePath();
    // Uploads the last recording, which is then sent to a channel or to `target`.
    static void StartHand(int len, bool isPublic, int channel, ChatActorInfo* target);

    // True if the player pressed the play button. Only then are playback errors shown to the player.
    static inline bool isAskedFor = true;
    static void StartPlay(const std::string& filePath);
    static void StartDownload(const std::string& fileId, const std::string& downloadPath);
    static void StopPlay();

    static void SetGVoiceErrorHandler(std::function<void(const std::string&)> handler) {
        errHandler_ = std::move(handler);
    }
    static void SetGVoiceTranslatorCompleteHandler(GVoiceTranslatorCompleteHandler handler);
    // Called when the player leaves. Stops recording, sending and playback.
    static void EndAll();

    void Awake() override;
    void Update() override;
    void OnApplicationPause(bool pauseStatus) override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(GVoiceCompoment, (Component), (), (), ())

private:
    using Service = engine::VoiceService;
    struct Recording {
        int len;
        bool isPublic;
        int channel;
        CountedPtr<ChatActorInfo> target;
        std::string fileId;  // empty until the upload is complete
    };

    void Initialise();
    static void ApplyForKey();
    void OnFinished(Service::Finished what, int code, const std::string& fileId, const std::string& text);
    static void OnUploaded(int code, const std::string& fileId);
    static void OnRecognised(int code, const std::string& fileId, const std::string& text);
    static void OnDownloaded(int code, const std::string& fileId);
    static void FailHand(const std::string& word);
    static void Report(const std::string& word);
    // shows a playback error to the player if isAskedFor is set, otherwise logs it
    static void ReportVoice(const std::string& word);

    static inline Ref<GVoiceCompoment> GVoiceCompomentInstance;
    static inline bool InitSuccess = false, ApplyKeySuccess = false, isRecording_ = false;
    // the service refused the access key, which hasn't been requested again yet
    static inline bool isKeyRefused_ = false;
    static inline std::optional<Recording> hand_;
    static inline std::string playing_;   // path of the file that is played or downloaded
    static inline std::string fetching_;  // id of the file that is being downloaded
    static inline std::function<void(const std::string&)> errHandler_;
    static inline GVoiceTranslatorCompleteHandler translatorCompleteHandler_;
};

}  // namespace client
