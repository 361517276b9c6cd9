/*
 * Fills labels, icons and markers from player data, for a single player or for the cells of a
 * list. The list of recent partners works on demand: the delegate registers itself as the source
 * of the scroller, which then asks it for the number, height and content of cells. Each cell reads
 * its entry from the chat service by index, so the service's list remains the only source of the
 * data and a refresh just reads it again.
 */
#include "client/chat/ui/ChatActorViews.h"

#include "client/chat/service/ChatInterface.h"
#include "client/chat/ui/Labels.h"

namespace client {

// ---- a single player

void ChatWindowActorInfo::Awake() {
    if (ChatActorInfo* focused = ChatInterface::FocusChatStruct()) RefreshChatStruct(focused);
}

// Returns true even without an actor; the panel then keeps what it shows. The actor's vipinfo must
// be set, because it is used without a check.
bool ChatWindowActorInfo::RefreshChatStruct(ChatActorInfo* actor) {
    if (!actor) return true;
    if (HeadIcon) HeadIcon->SetIcon(fmt::format("icon_head_{}", actor->icon));
    WriteLabel(LevelText.get(), std::to_string(actor->actorlevel));
    WriteLabel(ActorID.get(), std::to_string(actor->actorID));
    WriteLabel(NameText.get(), ChatText::MakeChatString(actor->actorName));
    WriteLabel(ServerIDText.get(), std::to_string(actor->serverID));
    // The list consists of pairs: whether the VIP status is active, and the VIP level. Both are part of the icon's
    // name.
    const std::vector<uint8_t>& vip = *actor->vipinfo;
    size_t next = 0;
    // Pairs with level 0 are skipped without using up an icon, so the visible icons have no gaps.
    // The bytes 1, 3, 0, 0, 1, 5 give "icon_vip_1_3" in the first icon and "icon_vip_1_5" in the
    // second. A single byte left over at the end is ignored.
    for (size_t i = 0; i + 1 < vip.size() && next < VipIcons.size(); i += 2)
        if (vip[i + 1] != 0 && VipIcons[next]) {
            VipIcons[next]->SetIcon(fmt::format("icon_vip_{}_{}", vip[i], vip[i + 1]));
            if (VipIcons[next]->IconImage) VipIcons[next]->IconImage->SetEnabled(true);
            ++next;
        }
    // Icons that got no pair are switched off, since they may still show those of the previous
    // player.
    for (; next < VipIcons.size(); ++next)
        if (VipIcons[next] && VipIcons[next]->IconImage) VipIcons[next]->IconImage->SetEnabled(false);
    return true;
}

// ---- cells

void ChatActorCell::ShowBackground(int whichBG) {
    // An index beyond the end of BGSpriteList makes engine::At throw.
    if (BGImage) BGImage->SetSprite(whichBG < 0 ? nullptr : engine::At(BGSpriteList, whichBG).get());
}

void ChatWindowActorListItem::Initialize(const std::string& name, const std::string& level, const std::string& icon,
                                         const std::string& state, int whichBG) {
    WriteLabel(NameText.get(), name);
    WriteLabel(LevelText.get(), level);
    WriteLabel(StateText.get(), state);
    // A negative index keeps the present background here, whereas RefreshState removes it.
    if (whichBG >= 0) ShowBackground(whichBG);
    if (HeadIcon) HeadIcon->SetIcon(icon);
}
void ChatWindowActorListItem::RefreshState(const std::string& state, int whichBG) {
    WriteLabel(StateText.get(), state);
    ShowBackground(whichBG);
}
void ChatWindowActorListItem::SetMarker(bool on) {
    if (Marker) Marker->SetEnabled(on);
}

void ChatWindowActorListRecentItem::SetData(const ChatActorInfo& actor) {
    WriteLabel(NameText.get(), ChatText::MakeChatString(actor.actorName));
    WriteLabel(LevelText.get(), std::to_string(actor.actorlevel));
    WriteLabel(StateText.get(), ChatInterface::GetRelationTag(actor.actorID));
    if (HeadIcon) HeadIcon->SetIcon(fmt::format("icon_head_{}", actor.icon));
    if (BGImage) BGImage->SetSprite((actor.online ? OnlineSprite : OfflineSprite).get());
    // The marker shows whether GetNewMessage reports something new from this player.
    if (Marker) Marker->SetEnabled(ChatInterface::GetNewMessage(actor.actorID));
}
void ChatWindowActorListRecentItem::ShowEntry(int entry) {
    const ChatInterface* chat = ChatInterface::Instance();
    // The list may have become shorter since the cell was filled. The cell then keeps its old
    // content instead of reading past the end.
    if (chat && entry < chat->RecentChatActorInfoList().Count()) SetData(*chat->RecentChatActorInfoList()[entry]);
}
void ChatWindowActorListRecentItem::CallLuaFunction(const std::string& name) {
    if (mWinLua) mWinLua->Call(name, dataIndex, cellIndex);
}

// ---- the list of recent contacts

void ChatWindowActorListDelegate::Awake() {
    // From here on the scroller gets its cells from this object; without this call it would not
    // know its source.
    if (Scroller) Scroller->SetSource(this);
}

int ChatWindowActorListDelegate::GetNumberOfCells(RecyclingList&) {
    const ChatInterface* chat = ChatInterface::Instance();
    // The number comes from the service's current list and not from NumberOfCells, so a value set
    // by InitData does not affect it.
    return chat ? chat->RecentChatActorInfoList().Count() : 0;
}

ListCell* ChatWindowActorListDelegate::GetCellView(RecyclingList& list, int dataIndex, int) {
    // The result is null if there is no prefab or if the list returns a cell of another class.
    auto* cell = CellPrefab ? dynamic_cast<ChatWindowActorListRecentItem*>(list.GetCellView(*CellPrefab)) : nullptr;
    if (!cell) return nullptr;
    // Set before the cell is used, because CallLuaFunction does nothing without a window.
    cell->mWinLua = WinLua;
    cell->ShowEntry(dataIndex);
    return cell;
}

void ChatWindowActorListDelegate::InitData(int n, float h) {
    NumberOfCells = n;
    // Must precede the reload, since GetCellViewSize returns this height to the list.
    CellHeight = h;
    DoReloadData(0);
}
void ChatWindowActorListDelegate::DoReloadData(float factor) {
    if (Scroller) Scroller->ReloadData(factor);
}
void ChatWindowActorListDelegate::DoRefreshActiveCellViews() {
    if (Scroller) Scroller->RefreshActiveCellViews();
}
void ChatWindowActorListDelegate::DoRefreshCellView(int dataIndex) {
    // Does nothing if the scroller has no cell for this entry. Otherwise the cell reads its entry
    // again through ShowEntry.
    if (ListCell* cell = Scroller ? Scroller->GetCellViewAtDataIndex(dataIndex) : nullptr) cell->RefreshCellView();
}
// Returns the index of the cell at the current scroll position, or -1 without a scroller.
int ChatWindowActorListDelegate::GetCellViewCurIndex() const {
    return Scroller ? Scroller->GetCellViewIndexAtPosition(Scroller->scrollPosition()) : -1;
}
void ChatWindowActorListDelegate::JumpToDataIndex(int dataIndex, float scrollerOffset, float cellOffset,
                                                  bool useSpacing, int tweenType, float tweenTime,
                                                  std::function<void()> jumpComplete) {
    // Without a scroller, jumpComplete is not called either, so callers cannot count on it.
    if (Scroller)
        Scroller->JumpToDataIndex(dataIndex, scrollerOffset, cellOffset, useSpacing, Ease(tweenType), tweenTime,
                                  std::move(jumpComplete));
}

}  // namespace client
