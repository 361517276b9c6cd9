/*
 * Builds the lines of a chat list from templates and recycles the oldest ones. AppendChat and
 * AppendText both go through Prepare, CreateChatBox and AppendChatBox; AddChatTime makes its line
 * directly. ItemList and m_LayoutList describe the same lines, so code that adds or removes a line
 * has to update both. Messages return to the pool of their template, while time lines are
 * destroyed and never pooled.
 */
#include "client/gui/lists/CSGUIChatBoxList.h"

#include "client/ui/text/ChatTexts.h"
#include "engine/core/Instantiate.h"
#include "engine/core/Time.h"
#include "engine/math/Random.h"
#include "engine/text/Format.h"
#include "engine/text/Text.h"
#include "engine/text/Unicode.h"

namespace client {

void CSGUIChatBoxList::DebugLog(const std::string& text) {
    ChatTexts::DebugLog(text);
}

// Finds the list's parts at the first use. That can be before Awake, since messages may arrive before the list is shown
// for the first time.
void CSGUIChatBoxList::Prepare() {
    if (std::exchange(isPrepared_, true)) return;
    if (!ScrollRect) ScrollRect = sceneObject().GetComponentInChildren<engine::ScrollRect>(true);
    // One pool per template, at the same index. This happens even without a scroll rectangle,
    // because the append methods take an empty m_ChatPool to mean that there are no templates.
    m_ChatPool.resize(ChatPrefab.size());
    if (!ScrollRect) return;
    if (!Content) Content = ScrollRect->content;
    if (!ViewPort) ViewPort = &ScrollRect->view();
    ScrollRect->onValueChanged.Add({this, &CSGUIChatBoxList::OnScroll});
}
void CSGUIChatBoxList::OnDestroy() {
    if (ScrollRect) ScrollRect->onValueChanged.Remove({this, &CSGUIChatBoxList::OnScroll});
}

// ---- adding messages

// Copies a template and makes sure that the copy's Awake runs. Below an inactive parent it wouldn't, so the copy is
// then created without a parent.
static SceneObject& MakeAwake(const SceneObject& original, Transform* content) {
    const bool wakesThere = content && content->sceneObject().activeInHierarchy();
    SceneObject& made = Instantiate(original, {.parent = wakesThere ? content : nullptr});
    // The template itself may be inactive. Awake has to run before AppendChatBox, which stores the
    // ChatBoxRectTransform that Awake sets.
    made.SetActive(true);
    return made;
}

CSGUIChatBoxBaseTMP* CSGUIChatBoxList::CreateChatBox(int index) {
    // Making room first lets the line of the oldest message be reused right below, if it has the
    // same template. ItemList also holds time lines, so this is only a quick test, and Recycle
    // does the exact count.
    if (int(ItemList.size()) >= MaxEntry) Recycle();
    if (index < 0 || size_t(index) >= ChatPrefab.size() || !ChatPrefab[size_t(index)]) return nullptr;
    std::vector<Ref<CSGUIChatBoxBaseTMP>>& pool = m_ChatPool[size_t(index)];
    while (!pool.empty()) {
        const Ref<CSGUIChatBoxBaseTMP> box = pool.back();
        pool.pop_back();
        // A pooled line may have been destroyed in the meantime; the next one is tried then.
        if (!box) continue;
        box->sceneObject().SetActive(true);
        return box.get();
    }
    SceneObject& made = MakeAwake(*ChatPrefab[size_t(index)], Content.get());
    made.SetName(ReplaceAll(UniqueId::New().Text(), "-", ""));
    return made.GetComponent<CSGUIChatBoxBaseTMP>();
}

// Puts a finished line at the end of the list. The index is kept in the line because
// CleanAndRecycleChatBox later uses it to find the pool.
void CSGUIChatBoxList::AppendChatBox(CSGUIChatBoxBaseTMP& item, int index) {
    item.PrefabIndex = index;
    item.transform().SetParent(Content.get(), Placement::Local);
    item.transform().SetAsLastSibling();  // A line from the pool may still be among the others.
    ItemList.push_back(item.ChatBoxRectTransform);
    m_LayoutList.emplace_back(&item);
    ResetScrollRect();
}

void CSGUIChatBoxList::AppendChat(int index, ChatStruct* message) {
    Prepare();
    if (m_ChatPool.empty()) return DebugLog("AppendChat m_ChatPool.Count == 0");
    CSGUIChatBoxBaseTMP* item = CreateChatBox(index);
    if (!item) return DebugLog("AppendChat null == item");
    AppendChatBox(*item, index);
    item->SetMessageData(message);
    if (!item->m_Icon || !item->isFullBox()) return;
    // The channel is worth marking only while the list mixes all channels.
    if (item->ChannelIcon) item->ChannelIcon->sceneObject().SetActive(CurrentChannel == showsAllChannels);
    ResetChildField(*item);
}

CSGUIChatBoxBaseTMP* CSGUIChatBoxList::OnRecvSystemMessage(int index, const std::string& iconname,
                                                           const std::string& sender, const std::string& message,
                                                           const std::string& jsonstr,
                                                           const ChatLineExtension* jsonData, std::optional<int> type) {
    const bool isKnown = index >= 0 && size_t(index) < ChatPrefab.size();
    return AppendText(isKnown ? index : 0, iconname, sender, message, jsonstr, jsonData, type);
}

// Returns the text that marks a player's server and widens the indent by the space for the icon.
// Server 0, or no data, means no mark.
std::string CSGUIChatBoxList::MarkServer(CSGUIChatBoxBaseTMP& item, const ChatLineExtension* jsonData,
                                         float& indent) const {
    if (!item.LianFuIcon) return "";
    const int server = jsonData ? jsonData->serverIndex : 0;
    const bool byIcon = server != 0 && item.UseLianFuIcon;
    if (byIcon) {
        item.LianFuIcon->SetIcon(FormatText(item.LianfuChatIconStr, server));
        indent += float(item.LianFuEmptySpace);
    }
    // Set in both cases, since a line from the pool may still show the icon of an earlier message.
    item.LianFuIcon->sceneObject().SetActive(byIcon);
    return server != 0 && item.UseLianFuTxt ? FormatText(ChatTexts::GetLianFuName(server), server) : "";
}

CSGUIChatBoxBaseTMP* CSGUIChatBoxList::AppendText(int index, const std::string& icon, const std::string& name,
                                                  const std::string& inputtext, const std::string& jsonstr,
                                                  const ChatLineExtension* jsonData, std::optional<int> type) {
    Prepare();
    const bool isBottom = name.find("BottomPanel") != std::string::npos;
    // Decided before CreateChatBox, so that a notice that is left out doesn't push the oldest
    // message off the list. The cooldown in IsLeftOut is touched only for the small panel.
    if (m_ChatPool.empty() || (isBottom && type && IsLeftOut(*type))) return nullptr;
    CSGUIChatBoxBaseTMP* item = CreateChatBox(index);
    if (!item) return DebugLog("AppendChat null == item"), nullptr;

    float indent = item->LeftContentSpace;
    std::string text = MarkServer(*item, jsonData, indent) + inputtext;
    if (item->IsNobr) text = "<nobr>" + text + "</nobr>";
    // A LeftContentSpace of 20 plus a LianFuEmptySpace of 30 indents by 50. The indent encloses
    // the server mark as well as the message.
    if (indent > 0) text = FormatText("<line-indent={0}>", indent) + text + "</line-indent>";
    item->SetText(text);
    if (!item->isFullBox() && item->ChannelIcon) item->ChannelIcon->SetIcon(Trim(icon).empty() ? "" : icon);
    AppendChatBox(*item, index);
    if (item->isFullBox() || !isBottom) {
        ResetChildField(*item);
        // Assigned even without a value, so that a reused line doesn't keep the expiry of an
        // earlier message.
        item->ExpirationTime = jsonData ? jsonData->ExpirationTime : std::nullopt;
        item->needCheckExpiration = item->ExpirationTime.has_value();
    }
    const Ref<CSGUIChatBoxBaseTMP> shown = item;  // a script may destroy the line
    ChatTexts::OnChatQuickMessageData(item->name(), isBottom, text, jsonstr);
    return shown.get();
}

// Returns whether the small chat panel leaves out a notice, because of its kind or because it follows the last one too
// soon.
bool CSGUIChatBoxList::IsLeftOut(int type) {
    const std::optional<ChatTexts::NoticeRule> rule = ChatTexts::FindNotice(type);
    if (!rule) return false;
    if (!rule->isShowInSimpleChat) return true;
    if (rule->simpleChatCD <= 0) return false;
    const double now = Time::realTime();
    double& next = SimpleChatCD[type];
    if (now < next) return true;
    // With a simpleChatCD of 5, a notice shown at 100 blocks its kind until 105. One at 103 is
    // left out and doesn't prolong the wait.
    next = now + rule->simpleChatCD;
    return false;
}

// Estimates the height of a message from its text, with 16 letters per line. The message itself computes the exact
// height later.
void CSGUIChatBoxList::ResetChildField(CSGUIChatBoxBaseTMP& item) {
    constexpr int lettersOnLine = 16, lineHeight = 28, leastHeight = 100;
    const std::string text = item.text();
    // The positions of the next ">" and of the next line end. Each is searched only once, which keeps the time linear.
    size_t close = 0, lineEnd = 0;
    // A "<" starts a tag only if a ">" follows before the line ends; otherwise it counts as a
    // letter. The cached positions stay valid because the position asked for only grows.
    const auto isTag = [&](size_t at) {
        if (close != text.npos && close <= at) close = text.find('>', at);
        if (lineEnd != text.npos && lineEnd <= at) lineEnd = text.find('\n', at);
        return text[at] == '<' && close != text.npos && close < lineEnd;
    };
    int lines = 1, letters = 0;
    for (size_t at = 0; at < text.size();) {
        if (isTag(at)) {
            // Skips the whole tag, which takes up no room on the line.
            at = close + 1;
        } else if (NextCodePoint(text, at) == '\n' || letters + 1 > lettersOnLine) {
            ++lines;
            letters = 0;
        } else {
            ++letters;
        }
    }
    RectTransform& box = *item.ChatBoxRectTransform;
    // Three lines would give 84 and are raised to 100; four give 112. The width stays as it is.
    box.SetSizeDelta({box.sizeDelta().x, float(std::max(lines * lineHeight, leastHeight))});
}

void CSGUIChatBoxList::AddChatTime(const std::string& time) {
    if (!ChatTime) return;
    Prepare();
    SceneObject& made = MakeAwake(*ChatTime, Content.get());
    ChatTimeScript* line = made.GetComponent<ChatTimeScript>();
    // A template without a ChatTimeScript can't serve as a time line, so the copy is removed
    // again.
    if (!line) return Destroy(made);
    _chatTimeList.emplace_back(line);
    line->ChatBoxRectTransform->SetAnchoredPosition({-250, 1.6f});
    line->ChangeText(time);
    AppendChatBox(*line, ChatTimeIndex);
}

// ---- removing messages

bool CSGUIChatBoxList::IsTime(const Ref<RectTransform>& item) {
    return item && item->GetComponent<ChatTimeScript>();
}

// Removes the oldest message once MaxEntry messages are listed; time lines don't count. An entry
// whose object is gone counts as a message, and so it is cleared out here too.
void CSGUIChatBoxList::Recycle() {
    const auto messages =
        std::count_if(ItemList.begin(), ItemList.end(), [](const auto& item) { return !IsTime(item); });
    if (messages >= MaxEntry) RecycleAt(0);
}

// Removes an entry. A line with the time is removed together with the message below it.
void CSGUIChatBoxList::RecycleAt(int index) {
    // A negative index becomes a huge number and fails the range test below.
    const size_t at = size_t(index);
    if (at >= ItemList.size()) return;
    if (IsTime(ItemList[at])) {
        ChatTimeScript& time = *ItemList[at]->GetComponent<ChatTimeScript>();
        ItemList.erase(ItemList.begin() + index);
        std::erase_if(_chatTimeList, [&](const auto& each) { return each.get() == &time; });
        // The line must leave the lists while it still exists, because they are searched by its
        // address.
        Drop(time);
        Destroy(time.sceneObject());
    }
    // The message below has moved up to the same index. If the time was the last entry, there is
    // none.
    if (at >= ItemList.size()) return;
    const Ref<RectTransform> box = ItemList[at];
    ItemList.erase(ItemList.begin() + index);
    CleanAndRecycleChatBox(box.get(), false);
}

void CSGUIChatBoxList::Drop(const Component& box) {
    // Entries whose object is gone are swept out at the same time.
    std::erase_if(m_LayoutList, [&](const Ref<CSGUIChatBoxBaseTMP>& each) { return !each || each.get() == &box; });
}

void CSGUIChatBoxList::CleanAndRecycleChatBox(RectTransform* rect, bool forceRecycle) {
    CSGUIChatBoxBaseTMP* box = rect ? rect->GetComponent<CSGUIChatBoxBaseTMP>() : nullptr;
    if (!box) return;
    Drop(*box);
    box->Cleanup();
    box->sceneObject().SetActive(false);
    const size_t index = size_t(box->PrefabIndex);
    // forceRecycle overrides only the NotRecycle exception; the index must still belong to a pool.
    // A negative one fails the comparison after the conversion.
    if ((forceRecycle || box->PrefabIndex != NotRecycle) && index < m_ChatPool.size())
        m_ChatPool[index].emplace_back(box);
}

void CSGUIChatBoxList::Clear() {
    // Time lines go first, so that the loop below doesn't treat them as messages and merely
    // deactivate or pool them.
    CleanAllChatTime();
    for (const Ref<RectTransform>& item : std::exchange(ItemList, {})) CleanAndRecycleChatBox(item.get(), true);
}

void CSGUIChatBoxList::CleanAllChatTime() {
    for (const Ref<ChatTimeScript>& time : std::exchange(_chatTimeList, {})) {
        if (!time) continue;
        // The rectangle links the two lists: ItemList stores the ChatBoxRectTransform, not the
        // line. It has to be compared before the object is destroyed.
        std::erase_if(ItemList, [&](const auto& item) { return item.get() == time->ChatBoxRectTransform.get(); });
        Drop(*time);
        Destroy(time->sceneObject());
    }
}

}  // namespace client
