#include "client/chat/service/ChatInterface.h"

#include "client/chat/records/ChatSettings.h"
#include "client/chat/ui/ChatGlobalHandlers.h"
#include "client/chat/voice/GVoiceCompoment.h"
#include "client/entity/player/PlayerAvatarControl.h"
#include "engine/core/Time.h"

namespace client {

// ---- start and end

void ChatInterface::Awake() {
    instance_ = this;
    PlayerAvatarControl::onPlayerCreated.Add({this, &ChatInterface::OnPlayerCreated});
    StartSequence(AutoPlayVoices());
}

void ChatInterface::StartupApplication() {
    RegisterMessages();
    ChatGlobalHandlers::Install();
    Attempt("the chat's settings", ChatSettings::GetChatSettings);
}

void ChatInterface::Update() {
    CountRecordTime(Time::delta());
    DelayWriteChannelReadTime(Time::delta());
    ShowConfirmed();
}

void ChatInterface::SaveAll() {
    SavePrivateTalks();
    WriteReadTimesNow();
}

// Saves private talks and read times, since phones may end a paused client without notice. Drops a running recording:
// the player may have taken a phone call, which mustn't be sent.
void ChatInterface::OnApplicationPause(bool pauseStatus) {
    if (!pauseStatus) return;
    EndRecord();
    SaveAll();
}

void ChatInterface::OnDestroy() {
    if (instance_ != Ref<ChatInterface>(this)) return;
    ForgetVoices();
    ForgetReplay();
    ForgetHandlers();
    ForgetOwnSender();
    ForgetFocus();
    ForgetConfiguration();
    ResetHasReceiveOfflineMsg();
    UnBindLua();
    AutoPlaySetting.Clear();
    VoiceAutoPlayPool.Clear();
    LastChannel = -1;
    chatwinIsHide = false;
    friendChatIsHide = true;
    instance_ = nullptr;
}

Sequence ChatInterface::AutoPlayVoices() {
    while (true) {
        if (!Recording && !GVoiceCompoment::IsPlaying()) Attempt("a voice message", [this] { AutoPlayOne(); });
        co_await Seconds(1);
    }
}

// ---- entering and leaving the game

// Loads the player's files. Also called when the player changes maps; the data in memory is then newer than the files,
// so it isn't loaded again.
void ChatInterface::OnPlayerCreated(int64_t actorid) {
    SaveAll();
    if (std::exchange(m_MainPlayerID, actorid) == actorid) return;
    ClearMChatPrivateMessageLookup();
    ClearRecentChatActors();
    ForgetPartner();
    Attempt("the player's contacts", [&] { LoadContacts(actorid); });
    Attempt("the player's private talks", [&] { LoadTalks(actorid); });
    ReadChannelRecvTime(actorid);
}

std::string ChatInterface::ScriptEnterGameState(const std::string&) {
    ChatSystemUtls::DebugLog("ChatInterface.ScriptEnterGameState");
    ListenToVoices();
    return "";
}

std::string ChatInterface::ScriptLeaveGameState(const std::string&) {
    ChatSystemUtls::DebugLog("ChatInterface.ScriptLeaveGameState");
    WriteReadTimesNow();
    ClearMChatPrivateMessageLookup();
    for (auto& [id, channel] : mChatMessageBuffer) channel->Cleanup();
    ForgetOwnSender();
    ForgetFocus();
    m_MainPlayerID = 0;
    LastChannel = -1;
    ForgetVoices();
    BlackList.clear();
    ResetHasReceiveOfflineMsg();
    ForgetReplay();
    ResetChannelTimeStamps();
    return "";
}

void ChatSystemUtls::Write(const std::string& text) {
    debugLogType == 2 ? LogError("[CHAT_DEBUG] {}", text) : LogWarning("[CHAT_DEBUG] {}", text);
}

}  // namespace client
