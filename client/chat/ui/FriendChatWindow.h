// The private talk with one friend as a column of bubbles: the friend's on the left, the player's on the right, the
// latest at the bottom. The column is only rebuilt when the talk has changed.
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
    // all windows of this class, by the names of their objects
    static inline std::map<std::string, Ref<FriendChatWindow>> FriendChatWindows;
    // Templates of the message boxes, like the next two members.
    Ref<CSGUIChatBoxTMP> ChatFullLeft, ChatFullRight;
    Ref<CSGUIChatBoxSimpleTMP> ChatFullMiddle;  // notice that the friend was offline
    // extra boxes below a message, by index; indices below 4 aren't used
    std::vector<Ref<CSGUIChatBoxBaseTMP>> Extension;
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
    // Adds an empty notice to the chat and returns it, so that scripts can fill it. Returns null if the window has no
    // template for notices. The notice disappears when the chat is rebuilt after the next `ReloadMsg`.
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

    std::vector<Ref<CSGUIChatBoxBaseTMP>> AllInstance;           // all boxes that were created
    std::map<int, std::vector<Ref<CSGUIChatBoxBaseTMP>>> free_;  // unused boxes by kind
    std::vector<Ref<CSGUIChatBoxBaseTMP>> InUseInstance;         // boxes in the column, from bottom to top
    // notices that scripts took before a pending rebuild of the column, which keeps them
    std::vector<Ref<CSGUIChatBoxBaseTMP>> takenEarly_;
    bool isBuilt_ = false, isLaidOut_ = false, recording = false;
    int64_t speaksTo_ = 0;  // the friend who was shown when the recording began
};

}  // namespace client
