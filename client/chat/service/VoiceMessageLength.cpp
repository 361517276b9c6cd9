// How long a voice message may be, and how long it must be to be sent.
#include "client/chat/service/ChatVoiceControl.h"
#include "client/chat/voice/GVoiceCompoment.h"

namespace client {

constexpr float longest = 20;
constexpr int shortest = 2;
float ChatVoiceControl::secondsLeft_ = longest;

bool ChatVoiceControl::StartRecord() {
    std::string message;
    if (!GVoiceCompoment::StartRecord(message)) return Toast(message), false;
    Recording = true;
    secondsLeft_ = longest;
    return true;
}

void ChatVoiceControl::CountRecordTime(float seconds) {
    if (Recording) secondsLeft_ -= seconds;
}

bool ChatVoiceControl::IsRecordFull() {
    if (!Recording || secondsLeft_ >= 0) return false;
    Toast("每个语音最大只允许录20秒");
    return true;
}

int ChatVoiceControl::EndRecord() {
    if (!std::exchange(Recording, false)) return -1;
    std::string message;
    if (!GVoiceCompoment::StopRecord(message)) return Toast(message), -1;
    return int(std::ceil(longest - secondsLeft_));
}

bool ChatVoiceControl::IsLongEnough(int seconds) {
    if (seconds < shortest) Toast("录音时间过短");
    return seconds >= shortest;
}

}  // namespace client
