// The one way to the voice service: what is recorded goes up, comes back as words, and is sent by the chat; what others
// have said is fetched and played, with the music lowered.
//
//     std::string message;
//     if (!GVoiceCompoment::StartRecord(message)) Toast(message);
//     GVoiceCompoment::StartHand(5, true, eWorld, nullptr);       // the recording's words arrive at the handler
//
// Without a service it says so. Main thread; the service answers once a frame.
#pragma once

#include "client/chat/records/ChatActorInfo.h"
#include "engine/audio/SpeechServices.h"
#include "engine/core/Component.h"

namespace client {

using GVoiceTranslatorCompleteHandler = std::function<void(const std::string& fileId, const std::string& text, int len,
                                                           bool isPublic, int channel, ChatActorInfo* target)>;

class GVoiceCompoment : public Component {
public:
    static bool IsPlaying() { return !playing_.empty(); }   // or fetching
    static bool HasHanding() { return hand_.has_value(); }  // a recording is on its way to becoming words

    static void Init();  // again, too
    static bool GetApplyState() { return InitSuccess && ApplyKeySuccess; }

    // False with a word for the player.
    static bool StartRecord(std::string& message);
    static bool StopRecord(std::string& message);
    static std::string RecordFilePath();
    // Sends what was recorded: to a channel, or to `target`.
    static void StartHand(int len, bool isPublic, int channel, ChatActorInfo* target);

    // Who pressed its button is told why there is nothing to hear, but not of one that plays by itself.
    static inline bool isAskedFor = true;
    static void StartPlay(const std::string& filePath);
    static void StartDownload(const std::string& fileId, const std::string& downloadPath);
    static void StopPlay();

    static void SetGVoiceErrorHandler(std::function<void(const std::string&)> handler) {
        errHandler_ = std::move(handler);
    }
    static void SetGVoiceTranslatorCompleteHandler(GVoiceTranslatorCompleteHandler handler);
    // The player leaves: nothing is recorded, sent or played any more.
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
        std::string fileId;  // once it is up
    };

    void Initialise();
    static void ApplyForKey();
    void OnFinished(Service::Finished what, int code, const std::string& fileId, const std::string& text);
    static void OnUploaded(int code, const std::string& fileId);
    static void OnRecognised(int code, const std::string& fileId, const std::string& text);
    static void OnDownloaded(int code, const std::string& fileId);
    static void FailHand(const std::string& word);
    static void Report(const std::string& word);
    static void ReportVoice(const std::string& word);  // of others

    static inline Ref<GVoiceCompoment> GVoiceCompomentInstance;
    static inline bool InitSuccess = false, ApplyKeySuccess = false, isRecording_ = false;
    static inline bool isKeyRefused_ = false;  // and nobody has applied again
    static inline std::optional<Recording> hand_;
    static inline std::string playing_;   // its file
    static inline std::string fetching_;  // its id, while the file is on its way
    static inline std::function<void(const std::string&)> errHandler_;
    static inline GVoiceTranslatorCompleteHandler translatorCompleteHandler_;
};

}  // namespace client
