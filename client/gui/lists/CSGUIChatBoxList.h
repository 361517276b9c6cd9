// A list of messages. The newest is at the lower end and stays in view:
//
//     list.OnRecvPlayerMessage(0, message);                        // template 0
//     list.OnRecvSystemMessage(1, "icon_channel_0", "ChatWindow", "The gate opens in 5 minutes", "");
//
// It keeps `MaxEntry` messages and drops the oldest. Lines with the time may stand between them; they aren't counted.
// The lines themselves define what a message looks like.
#pragma once

#include "client/gui/lists/CSGUIChatBoxBaseTMP.h"
#include "client/gui/lists/CSGUIListClipper.h"
#include "client/ui/touch/UIScrollRect2.h"

namespace client {

// Formats of the texts that chat lines consist of.
struct CSGUIChatDefine {
    static inline std::string m_ChannelID_FMT = "{0} {1}:{2}", m_None_ChannelID_FMT = "{0}:{1}",
                              m_ServerID_FMT = "<color=yellow>s{0}\u00A0</color>",
                              m_ActorName_FMT = "<color=#0099CCFF>[{0}]:</color>",
                              m_ChannelName_FMT = "<quad size=26 ani={0} />";
    BOOST_DESCRIBE_CLASS(CSGUIChatDefine, (),
                         (m_ChannelID_FMT, m_None_ChannelID_FMT, m_ServerID_FMT, m_ActorName_FMT, m_ChannelName_FMT),
                         (), ())
};

// Data from the JSON text that accompanies a system message.
struct ChatLineExtension {
    int serverIndex = 0;  // 0: the player's own server
    std::optional<DateTime> ExpirationTime;
};

class CSGUIChatBoxList : public CSGUIListClipper {
public:
    static constexpr int NotRecycle = 999;     // template index of lines that only return to the pool if forced
    static constexpr int ChatTimeIndex = 555;  // template index of lines with the time
    static constexpr int showsAllChannels = 100;

    std::vector<Ref<SceneObject>> ChatPrefab;
    Ref<engine::ScrollRect> ScrollRect;
    int MaxEntry = 10;
    int CurrentChannel = -1;
    Ref<SceneObject> ChatTime;  // template of a ChatTimeScript
    Delegate<void(ChatStruct* message)> onChatMessageWillDisplay;

    void OnRecvPlayerMessage(int index, ChatStruct* message) { AppendChat(index, message); }
    CSGUIChatBoxBaseTMP* OnRecvSystemMessage(int index, const std::string& iconname, const std::string& sender,
                                             const std::string& message, const std::string& jsonstr,
                                             const ChatLineExtension* jsonData = nullptr,
                                             std::optional<int> type = std::nullopt);
    // Adds a line and returns it. Returns null if the template is missing or if the small panel leaves out this notice.
    CSGUIChatBoxBaseTMP* AppendText(int index, const std::string& icon, const std::string& name,
                                    const std::string& inputtext, const std::string& jsonstr,
                                    const ChatLineExtension* jsonData = nullptr,
                                    std::optional<int> type = std::nullopt);
    void AppendChat(int index, ChatStruct* message);
    void AddChatTime(const std::string& time);

    void RecycleAt(int index);
    void Recycle();  // removes the oldest message if the list is full
    void Clear();
    void CleanAllChatTime();
    void Reposition();
    void ResetScrollRect();
    // Returns the scroll view that keeps its position while the user reads older messages. Returns null if the list
    // always shows the newest messages.
    UIScrollRect2* Reader();
    bool IsBeingRead();
    void Follow();  // scrolls to the newest message again
    // sets the height of the message's box, estimated from the length of its text
    static void ResetChildField(CSGUIChatBoxBaseTMP& item);
    CSGUIChatBoxBaseTMP* CreateChatBox(int index);
    void AppendChatBox(CSGUIChatBoxBaseTMP& item, int index);
    float ChatWinScrollViewSize() const { return ScrollRect ? ScrollRect->view().rect().height : 0; }
    static void DebugLog(const std::string& text);

    void Awake() override { Prepare(); }
    void LateUpdate() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(CSGUIChatBoxList, (CSGUIListClipper),
                         (ChatPrefab, ScrollRect, MaxEntry, CurrentChannel, ChatTime, AddChatTime, Clear,
                          CleanAllChatTime, Reposition, ResetScrollRect, ChatWinScrollViewSize, DebugLog),
                         (), ())

private:
    void Prepare();
    void OnScroll(Vec2) { mNeedUpdateClip = true; }
    bool IsLeftOut(int type);
    std::string MarkServer(CSGUIChatBoxBaseTMP& item, const ChatLineExtension* jsonData, float& indent) const;
    void CleanAndRecycleChatBox(RectTransform* rect, bool forceRecycle);
    void Drop(const Component& box);
    static bool IsTime(const Ref<RectTransform>& item);

    bool isPrepared_ = false;
    std::vector<std::vector<Ref<CSGUIChatBoxBaseTMP>>> m_ChatPool;  // unused lines, by template index
    std::vector<Ref<CSGUIChatBoxBaseTMP>> m_LayoutList;             // lines added since the last late update
    std::vector<Ref<ChatTimeScript>> _chatTimeList;
    // for each kind of notice, the time from which the small panel may show it again
    std::map<int, double> SimpleChatCD;
};

}  // namespace client
