#include "client/chat/service/ChatVoiceControl.h"

#include "client/chat/records/VoiceTag.h"
#include "client/chat/service/ChatInterface.h"
#include "client/chat/voice/GVoiceCompoment.h"
#include "client/effects/sound/SoundManager.h"
#include "client/frame/log/GameLogger.h"
#include "client/script/UserLocalSetting.h"
#include "client/tables/Language.h"
#include "engine/files/Checksum.h"
#include "engine/files/Files.h"

namespace client {

void ChatVoiceControl::Toast(const std::string& text) {
    GameLogger::ShowToastOnly(Language::Translate(text), 3);
}

void ChatVoiceControl::StopVoiceSound() {
    SoundManager* sounds = SoundManager::Instance();
    AudioSource* voice = sounds ? sounds->GetVoiceSound() : nullptr;
    if (voice && voice->isPlaying()) voice->Stop();
}

// ---- recording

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
    // With a negative length, nothing was recorded, and the player has already been told why.
    if (seconds >= 0 && seconds < shortest) Toast("录音时间过短");
    return seconds >= shortest;
}

// ---- sending

void ChatVoiceControl::StartVoiceHand(int len, bool isPublic, int channel, ChatActorInfo* info) {
    CountedPtr<ChatActorInfo> recipient = info;
    if (!recipient && !isPublic) recipient = ChatInterface::Instance()->ChosenPartner();
    GVoiceCompoment::StartHand(len, isPublic, channel, recipient.get());
}

void ChatVoiceControl::ListenToVoices() {
    GVoiceCompoment::SetGVoiceErrorHandler(&Toast);
    GVoiceCompoment::SetGVoiceTranslatorCompleteHandler(&SendRecognised);
}

void ChatVoiceControl::SendRecognised(const std::string& fileId, std::string text, int len, bool isPublic, int channel,
                                      ChatActorInfo* target) {
    std::erase(text, '\0');
    if (text.empty()) return Toast("没有识别到结果");
    const std::string message = VoiceTag::Text(len, fileId, text);
    if (isPublic)
        ChatInterface::Req_SendPublicMsg(channel, message, false, ChatSending::Voice, "");
    else
        ChatInterface::Req_SendPrivateMsg(message, target, ChatSending::Voice, "");
}

// ---- playback

void ChatVoiceControl::Play(const std::string& fileId, bool isAskedFor) {
    GVoiceCompoment::isAskedFor = isAskedFor;
    if (voiceDownloadFilePaths.empty())
        voiceDownloadFilePaths =
            WriteUserDataHelper(std::to_string(ChatInterface::Instance()->m_MainPlayerID), "", "Voice").StorePath();
    if (GVoiceCompoment::IsPlaying()) return GVoiceCompoment::StopPlay();
    // Ids come from other players' texts, so they must not choose the file name.
    const std::string path = JoinPath(voiceDownloadFilePaths, Md5(fileId));
    if (fs::exists(path)) {
        GVoiceCompoment::StartPlay(path);
    } else {
        fs::create_directories(voiceDownloadFilePaths);
        GVoiceCompoment::StartDownload(fileId, path);
    }
    StopVoiceSound();
}

void ChatVoiceControl::ForgetVoices() {
    Recording = false;
    GVoiceCompoment::EndAll();
    GVoiceCompoment::SetGVoiceErrorHandler(nullptr);
    GVoiceCompoment::SetGVoiceTranslatorCompleteHandler(nullptr);
    std::error_code ignored;
    if (std::string folder = std::exchange(voiceDownloadFilePaths, {}); !folder.empty())
        fs::remove_all(folder, ignored);
}

// ---- automatic playback in the channels that the player has chosen, private talks first

void ChatVoiceControl::InitAutoPlaySetting(const std::vector<int>& channels, const std::vector<int>& settings,
                                           int isOnlyPlayInWifi) {
    if (settings.size() < channels.size())
        throw BadArgument(fmt::format("automatic playing of voice messages: got {} channels, but only {} settings",
                                      channels.size(), settings.size()));
    AutoPlaySetting.Clear();
    VoiceAutoPlayPool.Clear();
    for (size_t i = 0; i < channels.size(); ++i) {
        AutoPlaySetting[channels[i]] = settings[i] == 1;
        VoiceAutoPlayPool[channels[i]] = {};
    }
    ChangeOnlyWifi(isOnlyPlayInWifi);
    // stops a message that the previous settings played automatically
    if (!GVoiceCompoment::isAskedFor) GVoiceCompoment::StopPlay();
    StopVoiceSound();
}

void ChatVoiceControl::ChangeAutoPlaySetting(int channel, int setting) {
    AutoPlaySetting[channel] = setting == 1;
    if (setting != 1)
        if (std::vector<std::string>* waiting = VoiceAutoPlayPool.Find(channel)) waiting->clear();
}

bool ChatVoiceControl::AutoPlayOne() {
    for (int channel : {ePrivate, eTeam, eGuild, eMap, eWorld}) {
        std::vector<std::string>* waiting = VoiceAutoPlayPool.Find(channel);
        if (!waiting || waiting->empty()) continue;
        const std::string id = waiting->front();
        waiting->erase(waiting->begin());
        if (id.empty()) return false;
        Play(id, false);
        return true;
    }
    return false;
}

}  // namespace client
