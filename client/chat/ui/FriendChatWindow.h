// The talk with one friend, as a column of bubbles: his on the left, the player's on the right, the newest at the lower
// end. It is built anew only when something in the talk has changed.
//
//     window:SetCurrActor("10044")
//     window:ReloadMsg()
#pragma once

#include "client/chat/ui/CSGUIChatBoxSimpleTMP.h"
#include "client/chat/ui/CSGUIChatBoxTMP.h"
#include "client/gui/windows/CSGUIWindowLua.h"
#include "client/ui/touch/TouchEvent.h"

namespace client {

class FriendChatWindow : public Component {
public:
    static inline std::map<std::string, Ref<FriendChatWindow>> FriendChatWindows;  // by the names of their objects
    Ref<CSGUIChatBoxTMP> ChatFullLeft, ChatFullRight;                              // templates, as the next ones
    Ref<CSGUIChatBoxSimpleTMP> ChatFullMiddle;                                     // says that the friend was away
    std::vector<Ref<CSGUIChatBoxBaseTMP>> Extension;  // below a message, by index; from 4 on
    Ref<RectTransform> ChatContent, ChatViewPort;
    Ref<Transform> NotUsePool;
    int MaxChatNum = 50;
    Ref<TouchEvent> SpeakBtn;
    Ref<CSGUIWindowLua> winlua;
    std::string OffLineMsg = "<color=#e92c2c>对方已离线，下次登录可看到该留言</color>";
    int64_t ActorID = 0;

    void SetCurrActor(const std::string& actorid);
    void ReloadMsg();
    void ReceivePrivateChat(int64_t actorID) {
        if (actorID == ActorID) ReloadMsg();
    }
    void ClearAll();
    // A notice for scripts, which stays until the first build after the next `ReloadMsg`.
    CSGUIChatBoxSimpleTMP* GetChatMiddle();
    void OnSpeakerPressDown();
    void OnSpeakerPressUp();

    void Awake() override;
    void Update() override;
    void LateUpdate() override;
    void OnDisable() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(FriendChatWindow, (Component),
                         (ChatFullLeft, ChatFullRight, ChatFullMiddle, Extension, ChatContent, ChatViewPort, NotUsePool,
                          MaxChatNum, SpeakBtn, winlua, OffLineMsg, ActorID, SetCurrActor, ReloadMsg,
                          ReceivePrivateChat, ClearAll, GetChatMiddle, OnSpeakerPressDown, OnSpeakerPressUp),
                         (), ())

private:
    enum Kind { Left = 0, Right = 1, Middle = 2, FirstExtension = 4 };
    CSGUIChatBoxBaseTMP* Take(int kind);
    CSGUIChatBoxBaseTMP* Template(int kind) const;
    void Add(CSGUIChatBoxBaseTMP* box);
    void Build();
    void AddMessage(ChatStruct& message);
    void OnPressDown(SceneObject*) { CallScript("OnPressDown"); }
    void OnPressUp(SceneObject*) { CallScript("OnPressUp"); }
    void CallScript(const char* function) {
        if (winlua) winlua->Call(function, 0);
    }
    void OnPrivateChat(const std::vector<Variant>& parms);

    std::vector<Ref<CSGUIChatBoxBaseTMP>> AllInstance;           // that it ever made
    std::map<int, std::vector<Ref<CSGUIChatBoxBaseTMP>>> free_;  // by kind
    std::vector<Ref<CSGUIChatBoxBaseTMP>> InUseInstance;         // of its column, from the lower end up
    std::vector<Ref<CSGUIChatBoxBaseTMP>> takenEarly_;           // by scripts, for the column that isn't built yet
    bool isBuilt_ = false, isLaidOut_ = false, recording = false;
};

}  // namespace client
