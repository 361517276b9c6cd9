// The chat window: a button for each channel, the messages of the current channel, input of text and voice, and the
// private chat partners. Scripts control its appearance and most of its behaviour. They call this class, which calls
// functions of the Lua window on the same object ("OnChannelChanged", "ControlVoiceIcon" and others).
//
//     window:SetCurrentChannel(1)
//     window:DOSend()                            -- sends the text in the input field; returns "" if there is none
//     window:OnZhuangBeiItemClick(7, "[Moon Blade]", "#ff8800", "42")     -- a link that the field shows as a name
//
// Parts that the template lacks are ignored.
#pragma once

#include "client/chat/ui/ChatMessageHandler.h"
#include "client/frame/contracts/IChatWindow.h"
#include "client/gui/windows/CSGUIWindowLua.h"
#include "client/ui/transitions/UITransition.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/InputField.h"

namespace client {

class ChatWindow : public Component, public IChatWindow {
public:
    // ---- parts of the template
    Ref<ChatMessageHandler> ChatHandler;
    Ref<engine::InputField> InputField;
    // Has a button for each channel, named by the channel's number. Each button has the children "Marker" and
    // "DisImage".
    Ref<Transform> ButtonPanel;
    Ref<SceneObject> TitleNameRoot, InputObj;  // used by scripts
    Ref<SceneObject> ZhuangBeiLieBiao, BiaoQing;
    Ref<SceneObject> BtnLianXiRen, PannelLianXiRen, PanelChannel, BtnClose;
    Ref<Graphic> TitleNameText, NewMessageText;
    // Has an entry for each contact. Each entry has the children "actorId", "curr", "redpoint" and "Nor/Name".
    Ref<SceneObject> LianXiRenGirdLayout;
    Ref<RectTransform> ScrollContent;
    Ref<Button> NewMessage;
    Ref<SceneObject> ChatGuangBo, ChatGuangBoInfo, stillNum;
    Ref<SceneObject> BtnSpeak, InputPanel, VoicePannel;
    bool ClearInputAfterSendOK = true, ClearReplaceTextAfterSendOK = true;

    // ---- channels
    int CurrentChannel() const override { return ChatHandler ? ChatHandler->CurrentChannel() : 1; }
    void SetCurrentChannel(int channel) { SetCurrentChannelMain(channel, false); }
    void SetCurrentChannelMain(int channel, bool isForce) override;
    void RereadChannel() override;
    void SetChannelMarker(int channel, bool on) override;
    void CurrentChannelVirtualClick(int channel);
    bool isContentHidden() const override { return ScrollContent && !ScrollContent->sceneObject().activeInHierarchy(); }
    bool isContentTallerThanView() const override;
    void SetNewMessageNum(int num) override;
    void NewMessageClick() { RereadChannel(); }

    // ---- sending
    std::string DOSend();
    bool DOReq_SendPublicMessage(int channel, const std::string& text, bool needMoney);
    // Replaces a text when the message is sent: the input field shows the key, but the value is sent. Without a value,
    // removes the key's replacement; without a key, removes all replacements.
    void SetReplaceText(const std::optional<std::string>& key, const std::optional<std::string>& value);
    void AddTextReplace(const std::string& key, const std::string& value) { mCurrentTextReplace[key] = value; }
    static std::string ZhuangBeiFormat(int itemId, const std::string& itemName, const std::string& color,
                                       const std::string& data);
    void OnZhuangBeiItemClick(int itemId, const std::string& itemName, const std::string& color,
                              const std::string& data);
    void EmotClick(SceneObject* button);  // adds an emoticon to the text; its code is the button's name
    void SendLocation(const std::string& text);
    static std::string GetEmotText(const std::string& text);  // returns the text without emoticon codes
    void OnAddBtnClick() { SlideMore(!hasShowMore); }
    void OnMoreCloseClick() { SlideMore(false); }
    void OnZhuangBeiBtnClick() { ShowMoreTab("btnZhuangBei", ZhuangBeiLieBiao, BiaoQing); }
    void OnBiaoQingBtnClick() { ShowMoreTab("btnBiaoqing", BiaoQing, ZhuangBeiLieBiao); }
    void ReSetZhuangBeiViewportSize(int line);
    void ChatGuangBoOpen();  // opens the panel for paid broadcasts to all players
    void ChatGuangBoClose();
    void ChatGuangBoBtnOk();
    void OnVoiceSpeakerClick() { ShowVoiceRow(true); }
    void OnInputSpeakerClick() { ShowVoiceRow(false); }
    void OnSpeakerPressDown();
    void OnSpeakerPressUp();

    // ---- private chat partners
    void OnbtnLianxiRenClick();
    void OpenLianXiRen2() { ShowContacts(true); }
    void CloseLianXiRen2() { ShowContacts(false); }
    void OnLianXiRenClosePannelClick() { ShowContacts(false); }
    void OpenPrivateChannelWidthActorId(const std::string& actorid, const std::string& actorName);
    void SetFirstLianXiRenItem();
    void OnLianXiRenItemClick(SceneObject* entry);
    void ClearAllLianXiRen();
    void AddLianXiRen(uint8_t job, int64_t actorId, const std::string& name, int level, int icon,
                      const std::string& extendJson, bool inForseShow);
    void SetLianXiRenInForseShow(int64_t actorId, bool inForseShow);
    // Returns the contacts, the latest talk first, each as "job-id-name-level-unread-icon-extendJson-inForseShow;" (see
    // AddLianXiRen).
    std::string GetLianXiRen() const;
    void LianXiRenAddRedPoint(int64_t actorId) override;
    void LianXiRenAddRedPoint(int64_t actorId, const Variant& entries) { LianXiRenAddRedPoint(actorId); }
    void DeleteChat(int64_t actorId);
    void ExtenOpen(SceneObject* entry);
    void ExtenOpen2(int64_t actorId, const std::string& name, int job, uint16_t level);
    void ExtenOpen3(int64_t actorId, const Vec3& position, int serverID) override;
    void ExtenClose(SceneObject* entry) {}
    void OnRecentChatActorAdd() override { ShowPartner(); }
    void OnRecentChatActorSelected() override { ShowPartner(); }
    void OnRecentChatActorRefresh() override {}

    void ShowEntryTransition();
    void ShowExitTransition();
    int GetMyActorId() const { return 0; }
    static ChatWindow* GetComponent_ChatWindow(SceneObject* object);

    void Awake() override;
    void Update() override;
    void OnDisable() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(
        ChatWindow, (Component),
        (ChatHandler, InputField, ButtonPanel, TitleNameRoot, InputObj, ZhuangBeiLieBiao, BiaoQing, BtnLianXiRen,
         PannelLianXiRen, PanelChannel, BtnClose, TitleNameText, NewMessageText, LianXiRenGirdLayout, ScrollContent,
         NewMessage, ChatGuangBo, ChatGuangBoInfo, stillNum, BtnSpeak, InputPanel, VoicePannel, ClearInputAfterSendOK,
         ClearReplaceTextAfterSendOK, CurrentChannel, SetCurrentChannel, SetCurrentChannelMain, SetChannelMarker,
         CurrentChannelVirtualClick, SetNewMessageNum, NewMessageClick, DOSend, DOReq_SendPublicMessage, SetReplaceText,
         AddTextReplace, ZhuangBeiFormat, OnZhuangBeiItemClick, EmotClick, SendLocation, OnAddBtnClick,
         OnMoreCloseClick, OnZhuangBeiBtnClick, OnBiaoQingBtnClick, ReSetZhuangBeiViewportSize, ChatGuangBoOpen,
         ChatGuangBoClose, ChatGuangBoBtnOk, OnVoiceSpeakerClick, OnInputSpeakerClick, OnSpeakerPressDown,
         OnSpeakerPressUp, OnbtnLianxiRenClick, OpenLianXiRen2, CloseLianXiRen2, OnLianXiRenClosePannelClick,
         OpenPrivateChannelWidthActorId, SetFirstLianXiRenItem, OnLianXiRenItemClick, ClearAllLianXiRen, AddLianXiRen,
         SetLianXiRenInForseShow, GetLianXiRen, (void(int64_t))LianXiRenAddRedPoint,
         (void(int64_t, const Variant&))LianXiRenAddRedPoint, DeleteChat, ExtenOpen, ExtenOpen2, ExtenClose,
         OnRecentChatActorAdd, OnRecentChatActorSelected, OnRecentChatActorRefresh, ShowEntryTransition,
         ShowExitTransition, GetMyActorId, GetComponent_ChatWindow),
        (), ())

private:
    struct ChannelButton {
        Ref<Transform> button, marker, highlight;
    };
    void TakeButtons();
    void _SetCurrentChannel(int channel, bool calllua);
    void OnPressDown(SceneObject*) { CallScript("OnPressDown", 0); }
    void OnPressUp(SceneObject*) { CallScript("OnPressUp", 0); }
    void OnRefreshChatBox(const std::vector<Variant>&) { RereadChannel(); }
    void UpdateRedDot();
    void SlideMore(bool out);
    void ShowMoreTab(const char* button, const Ref<SceneObject>& shown, const Ref<SceneObject>& other);
    void ShowVoiceRow(bool voice);
    void CountBroadcast();
    engine::InputField* BroadcastInput() const;
    std::string ReplaceForSending(std::string text) const;

    std::vector<Transform*> Entries() const;  // the entries of the contact list
    void FollowNewest();
    void ShowContacts(bool shown);
    void ShowPartner();
    void ReadShownTalk();
    void _SetCurrentPrivateActor(int64_t actorId, const std::string& actorName);
    void SetCurrentLianXiRenItem(const std::string& actorId);
    void _OnLianXiRenItemClick(Transform& entry);

    template <class... A>
    void CallScript(const char* function, const A&... arguments) {
        if (winlua) winlua->Call(function, arguments...);
    }

    std::map<int, ChannelButton> ButtonList;
    OrderedMap<std::string, std::string> mCurrentTextReplace;
    Ref<CSGUIWindowLua> winlua;
    Ref<UITransition> tweenUITransition;
    Ref<Transform> more;            // "Content/More": the panel of emoticons and links
    std::optional<Vec3> sourcePos;  // local position of the visible page of `more`, once a page has been chosen
    bool hasShowMore = false, _isGuangBo = false, recording = false;
    int speaksOn_ = 0;  // the channel that was open when the recording began
    CountedPtr<ChatActorInfo> speaksTo_;
};

}  // namespace client
