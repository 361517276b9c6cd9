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

// ---- what the player has said

void ChatVoiceControl::StartVoiceHand(int len, bool isPublic, int channel, ChatActorInfo* info) {
    GVoiceCompoment::StartHand(len, isPublic, channel, info);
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

// ---- the play button

void ChatVoiceControl::PlayVoice(const std::string& fileId, int64_t) {
    if (voiceDownloadFilePaths.empty())
        voiceDownloadFilePaths =
            WriteUserDataHelper(std::to_string(ChatInterface::Instance()->m_MainPlayerID), "", "Voice").StorePath();
    if (GVoiceCompoment::IsPlaying()) return GVoiceCompoment::StopPlay();
    // Ids come from other players' texts: they choose no file.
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

}  // namespace client
