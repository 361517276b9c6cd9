// The second way from a recording to a chat message: recognised by the phone's own speech service, then sent to the
// game's voice server, one recording after the other.
//
//     XunFeiCompoment::Instance()->UnderStand(wav, eWorld, true, nullptr, 5);
//
// Without such a service a fixed text stands for the words. With the configuration "showXunFeiLog" its progress shows
// as toasts.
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
    CountedPtr<ChatActorInfo> ChatActorInfo;  // whom a private one is for
    int Channel = 0;
};

class XunFeiCompoment : public Component {
public:
    static XunFeiCompoment* Instance() { return instance_.get(); }

    void UnderStand(Bytes buff, int channel, bool isPublic, ChatActorInfo* chatActorInfo, int len);
    static void SetErr(const std::string& t);  // for developers' eyes
    size_t waitingCount() const { return PerHand.size(); }
    bool isBusy() const { return _currModel.has_value(); }

    void Start() override;
    void Update() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(XunFeiCompoment, (Component), (), (), ())

private:
    static constexpr float patience = 3;  // seconds after the end of speech
    Sequence HandleQueue();
    Sequence Upload(std::string words);
    void Recognise();
    void Finish(BuiltInText toast);  // frees the queue
    void OnHeard(int number, const std::string& text, bool last);
    void OnSpeechEnded(int number);
    void OnFailed(int number, const std::string& error);

    static inline Ref<XunFeiCompoment> instance_;
    std::deque<XunFeiPerHandModel> PerHand;
    std::optional<XunFeiPerHandModel> _currModel;
    int given_ = 0;    // recordings given to the service so far
    int awaited_ = 0;  // the one whose words are missing; 0: none
    std::string heard_;
    std::optional<std::string> recognised_;  // until the next frame
    std::optional<float> timeout;            // runs after the end of speech
};

}  // namespace client
