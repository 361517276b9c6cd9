// An alternative way from a recording to a chat message: the phone's speech service recognises the text, then the
// recording is uploaded to the game's voice server. Recordings are processed one after the other.
//
//     XunFeiCompoment::Instance()->UnderStand(wav, eWorld, true, nullptr, 5);
//
// Without a speech service, the message contains a fixed text. With the configuration "showXunFeiLog", the progress is
// shown as toasts.
#pragma once

#include "client/chat/records/ChatActorInfo.h"
#include "client/frame/config/BuiltInText.h"
#include "engine/core/Component.h"
#include "engine/files/Bytes.h"

namespace client {

struct XunFeiPerHandModel {
    Bytes Buff;  // a WAV file
    int VoiceLength = 0;
    bool IsPublic = false;
    CountedPtr<ChatActorInfo> ChatActorInfo;  // recipient of a private message
    int Channel = 0;
};

class XunFeiCompoment : public Component {
public:
    static XunFeiCompoment* Instance() { return instance_.get(); }

    void UnderStand(Bytes buff, int channel, bool isPublic, ChatActorInfo* chatActorInfo, int len);
    static void SetErr(const std::string& t);  // shows `t` if the configuration "showXunFeiLog" is set
    size_t waitingCount() const { return PerHand.size(); }
    bool isBusy() const { return _currModel.has_value(); }

    void Start() override;
    void Update() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(XunFeiCompoment, (Component), (), (), ())

private:
    static constexpr float patience = 3;  // seconds to wait for the recognised text after the end of speech
    Sequence HandleQueue();
    Sequence Upload(std::string words);
    void Recognise();
    void Finish(BuiltInText toast);  // shows the toast and lets the queue continue
    void OnHeard(int number, const std::string& text, bool last);
    void OnSpeechEnded(int number);
    void OnFailed(int number, const std::string& error);

    static inline Ref<XunFeiCompoment> instance_;
    std::deque<XunFeiPerHandModel> PerHand;
    std::optional<XunFeiPerHandModel> _currModel;
    int given_ = 0;    // number of recordings passed to the service
    int awaited_ = 0;  // number of the recording that is being recognised; 0: none
    std::string heard_;
    std::optional<std::string> recognised_;  // recognised text, which is processed in the next frame
    // remaining seconds to wait for the recognised text; nullopt: the end of speech hasn't been reported
    std::optional<float> timeout;
};

}  // namespace client
