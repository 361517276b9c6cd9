#include "client/chat/ui/FriendChatWindow.h"

#include "client/chat/service/ChatInterface.h"
#include "client/chat/service/ChatPlayer.h"
#include "client/frame/MsgDispatcher.h"
#include "client/tables/Language.h"
#include "engine/core/Instantiate.h"
#include "engine/text/Text.h"

namespace client {

void FriendChatWindow::Awake() {
    FriendChatWindows[sceneObject().name()] = this;
    MsgDispatcher::AddEventListener(GlobalEventType::EVT_RECVPRIVATECHAT, {this, &FriendChatWindow::OnPrivateChat});
    if (!SpeakBtn) return;
    SpeakBtn->OnPressDown = {this, &FriendChatWindow::OnPressDown};
    SpeakBtn->OnPressUp = {this, &FriendChatWindow::OnPressUp};
}

// Ends a running recording without sending it, because the window is being closed.
void FriendChatWindow::OnDisable() {
    ChatInterface* chat = ChatInterface::Instance();
    if (std::exchange(recording, false) && chat) chat->EndRecord();
}

void FriendChatWindow::OnDestroy() {
    MsgDispatcher::RemoveEventListener(GlobalEventType::EVT_RECVPRIVATECHAT, {this, &FriendChatWindow::OnPrivateChat});
    std::erase_if(FriendChatWindows, [this](auto& each) { return !each.second || each.second.get() == this; });
}

void FriendChatWindow::OnPrivateChat(const std::vector<Variant>& parms) {
    if (!parms.empty()) ReceivePrivateChat(parms[0].As<int64_t>());
}

void FriendChatWindow::SetCurrActor(const std::string& actorid) {
    const std::optional<int64_t> id = ParseNumber<int64_t>(actorid);
    if (!id) throw BadArgument(fmt::format("\"{}\" is no actor id", actorid));
    ActorID = *id;
}

void FriendChatWindow::ReloadMsg() {
    isBuilt_ = isLaidOut_ = false;
    takenEarly_.clear();
}

// ---- message boxes

CSGUIChatBoxBaseTMP* FriendChatWindow::Template(int kind) const {
    if (kind == Left) return ChatFullLeft.get();
    if (kind == Right) return ChatFullRight.get();
    if (kind == Middle) return ChatFullMiddle.get();
    return kind >= FirstExtension && size_t(kind) < Extension.size() ? Extension[size_t(kind)].get() : nullptr;
}

// Returns an unused box or a new copy of the template. Returns null without a template.
CSGUIChatBoxBaseTMP* FriendChatWindow::Take(int kind) {
    std::vector<Ref<CSGUIChatBoxBaseTMP>>& free = free_[kind];
    while (!free.empty()) {
        const Ref<CSGUIChatBoxBaseTMP> box = free.back();
        free.pop_back();
        if (box) return box.get();
    }
    CSGUIChatBoxBaseTMP* original = Template(kind);
    if (!original) return nullptr;
    auto* made =
        Instantiate(original->sceneObject(), {.parent = ChatContent.get()}).GetComponent<CSGUIChatBoxBaseTMP>();
    if (!made) return nullptr;
    made->PrefabIndex = kind;
    AllInstance.emplace_back(made);
    return made;
}

CSGUIChatBoxSimpleTMP* FriendChatWindow::GetChatMiddle() {
    auto* notice = dynamic_cast<CSGUIChatBoxSimpleTMP*>(Take(Middle));
    if (!notice) return nullptr;
    if (!isBuilt_) takenEarly_.emplace_back(notice);
    notice->transform().SetParent(ChatContent.get(), Placement::Local);
    notice->sceneObject().SetActive(true);
    return notice;
}

void FriendChatWindow::Add(CSGUIChatBoxBaseTMP* box) {
    box->sceneObject().SetActive(true);
    box->transform().SetParent(ChatContent.get(), Placement::Local);
    box->transform().SetLocalScale(Vec3::one);
    box->ChatBoxRectTransform->SetAnchoredPosition3D({});
    if (auto* line = dynamic_cast<ChatMessageBox*>(box)) line->SetGameObjectName();
    InUseInstance.emplace_back(box);
}

void FriendChatWindow::ClearAll() {
    InUseInstance.clear();
    takenEarly_.clear();
    free_.clear();
    std::erase(AllInstance, nullptr);
    for (size_t i = 0; i < AllInstance.size(); ++i) {  // deactivating a box may remove others
        const Ref<CSGUIChatBoxBaseTMP> box = AllInstance[i];
        if (!box) continue;
        box->Cleanup();
        box->sceneObject().SetActive(false);
        if (NotUsePool) box->transform().SetParent(NotUsePool.get(), Placement::Local);
        free_[box->PrefabIndex].push_back(box);
    }
}

// ---- building the column of messages

void FriendChatWindow::Update() {
    // set before building, so that a failed build isn't repeated in every frame
    if (std::exchange(isBuilt_, true)) return;
    // Keeps the notices that scripts have added since the window was marked for rebuilding.
    const auto taken = std::exchange(takenEarly_, {});
    std::erase_if(AllInstance, [&](const auto& box) { return std::ranges::find(taken, box) != taken.end(); });
    ClearAll();
    AllInstance.insert(AllInstance.end(), taken.begin(), taken.end());
    Build();
}

void FriendChatWindow::Build() {
    ChatInterface* chat = ChatInterface::Instance();
    const auto messages = chat && ActorID != 0 ? chat->GetPriveateChatMessageList(ActorID, MaxChatNum) : std::nullopt;
    if (!messages || !ChatContent) return;
    for (const CountedPtr<ChatMessageBase>& message : *messages) AddMessage(static_cast<ChatStruct&>(*message));
    ChatInterface::_HideXiapXiTongZhi2();
    isLaidOut_ = false;
}

// Adds boxes from bottom to top: the extension that the sender has attached, the bubble, and a notice if the friend was
// offline.
void FriendChatWindow::AddMessage(ChatStruct& message) {
    if (!message.actorInfo()) return;
    int index;
    const bool hasExtension = message.actorInfo()->safeJsonData().GetAppendPrefabIndex(index);
    if (CSGUIChatBoxBaseTMP* extension = hasExtension && index >= FirstExtension ? Take(index) : nullptr) {
        Add(extension);
        extension->SetMessageData(&message);
    }
    const bool isOwn = message.actorInfo()->actorID == ChatPlayer::Id();
    if (CSGUIChatBoxBaseTMP* bubble = Take(isOwn ? Right : Left)) {
        Add(bubble);
        bubble->SetMessageData(&message);
    }
    auto* notice = message.isPrivateOfflineMsg ? dynamic_cast<CSGUIChatBoxSimpleTMP*>(Take(Middle)) : nullptr;
    if (!notice) return;
    Add(notice);
    const std::string words = Language::Translate(OffLineMsg);
    notice->SetText(notice->LeftContentSpace > 0
                        ? fmt::format("<line-indent={}>{}</line-indent>", notice->LeftContentSpace, words)
                        : words);
    if (notice->ChannelIconTiShi) notice->ChannelIconTiShi->SetActive(false);
}

void FriendChatWindow::LateUpdate() {
    if (std::exchange(isLaidOut_, true) || !ChatContent) return;
    float height = 0;
    for (size_t i = InUseInstance.size(); i-- > 0;) {
        const Ref<CSGUIChatBoxBaseTMP> box = InUseInstance[i];
        if (!box) continue;
        box->DOLayout();
        RectTransform& area = *box->ChatBoxRectTransform;
        area.SetAnchoredPosition({area.anchoredPosition().x, -height});
        height += area.sizeDelta().y;
    }
    ChatContent->SetSizeDelta({ChatContent->sizeDelta().x, height});
    const float view = ChatViewPort ? ChatViewPort->size().y : 0;
    const RectTransform* around = ChatContent->parentRect();
    const float top = around ? around->rect().yMax() : 0;  // depends on the parent's pivot
    const Vec3 place = ChatContent->localPosition();
    ChatContent->SetLocalPosition({place.x, top + std::max(height - view, 0.0f), place.z});
}

// ---- voice

void FriendChatWindow::OnSpeakerPressDown() {
    ChatInterface* chat = ChatInterface::Instance();
    if (!chat || std::exchange(recording, true)) return;
    speaksTo_ = ActorID;
    LogInfo("开始录音");
    const bool started = chat->StartRecord();
    if (winlua) winlua->Call("ControlVoiceIcon", started);
}

void FriendChatWindow::OnSpeakerPressUp() {
    ChatInterface* chat = ChatInterface::Instance();
    if (!chat) return;
    // Scripts may also have started the recording themselves.
    const int64_t speaksTo = std::exchange(recording, false) ? speaksTo_ : ActorID;
    LogInfo("停止录音");
    const int seconds = chat->EndRecord();
    if (winlua) winlua->Call("ControlVoiceIcon", false);
    if (!ChatInterface::IsLongEnough(seconds)) return;
    // The recipient is this window's friend, whichever partner is chosen elsewhere.
    CountedPtr<ChatActorInfo> partner = ChatActorInfo::Create();
    partner->actorID = speaksTo;
    const LianXiRenItem* contact = chat->FindContact(speaksTo);
    partner->actorName = contact ? contact->Name : chat->actorId == speaksTo ? chat->actorName : "";
    chat->StartVoiceHand(seconds, false, ePrivate, partner.get());
}

}  // namespace client
