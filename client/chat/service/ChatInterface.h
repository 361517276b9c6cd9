// The chat service, which exists from the start of the client to its end. Scripts configure it, the server sends
// messages to it, and windows and other views show what it stores. It is composed of several classes with one task
// each; scripts call all of them through `ChatInterface`.
//
//     if (ChatInterface* chat = ChatInterface::Instance()) chat->RefreshTongZhi();
//     ChatInterface::Req_SendPublicMsg(eWorld, "hello", false, 0, "hello");
//
// Main thread.
#pragma once

#include "client/chat/service/ChatConfiguration.h"
#include "client/chat/service/ChatContacts.h"
#include "client/chat/service/ChatEvents.h"
#include "client/chat/service/ChatPartners.h"
#include "client/chat/service/ChatReadTimes.h"
#include "client/chat/service/ChatReceiving.h"
#include "client/chat/service/ChatSending.h"
#include "client/chat/service/ChatText.h"
#include "client/chat/service/ChatVoiceControl.h"
#include "client/frame/contracts/IGameStateListener.h"
#include "engine/core/Component.h"

namespace client {

class ChatInterface : public Component,
                      public ChatConfiguration,
                      public ChatText,
                      public ChatEvents,
                      public ChatContacts,
                      public ChatPartners,
                      public ChatReadTimes,
                      public ChatSending,
                      public ChatReceiving,
                      public ChatVoiceControl,
                      public IGameStateListener,
                      public IScriptGameState {
public:
    static ChatInterface* Instance() { return instance_.get(); }

    int64_t m_MainPlayerID = 0;  // the player whose files are loaded
    static inline int LastChannel = -1;
    static inline bool chatwinIsHide = false, friendChatIsHide = true;

    static void Initialize() {}
    // Called when the player has entered the world. Loads private talks, contacts and read times from the player's
    // files.
    void OnPlayerCreated(int64_t actorid);
    static void SetLastLianXiRenDay(int day) { LastLianXiRenDay = day; }

    void StartupApplication() override;
    void QuitApplication() override { SaveAll(); }
    std::string ScriptEnterGameState(const std::string& jsonOptions) override;
    std::string ScriptLeaveGameState(const std::string& jsonOptions) override;

    void Awake() override;
    void Update() override;
    void OnApplicationPause(bool pauseStatus) override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(ChatInterface,
                         (Component, ChatConfiguration, ChatText, ChatEvents, ChatContacts, ChatPartners, ChatReadTimes,
                          ChatSending, ChatReceiving, ChatVoiceControl),
                         (m_MainPlayerID, LastChannel, chatwinIsHide, friendChatIsHide, Initialize, OnPlayerCreated,
                          SetLastLianXiRenDay),
                         (), ())

private:
    void SaveAll();
    Sequence AutoPlayVoices();

    static inline Ref<ChatInterface> instance_;
    static inline int LastLianXiRenDay = 99;  // only stored for scripts
};

// The chat's debug log. With debugLogType 1, entries are logged as warnings, with 2 as errors, otherwise not at all.
struct ChatSystemUtls {
    static inline int debugLogType = 0;
    template <class... A>
    static void DebugLog(fmt::format_string<A...> format, A&&... arguments) {
        if (debugLogType == 1 || debugLogType == 2) Write(fmt::format(format, std::forward<A>(arguments)...));
    }

private:
    static void Write(const std::string& text);
};

}  // namespace client
