// Small views of players: a panel for a single one, and the list of recent chat partners.
#pragma once

#include "client/chat/records/ChatActorInfo.h"
#include "client/gui/display/CSGUIImage.h"
#include "client/gui/lists/EnhancedScrollerCellViewLua.h"
#include "client/gui/windows/CSGUIWindowLua.h"

namespace client {

class ChatWindowActorInfo : public Component {
public:
    Ref<CSGUIImage> HeadIcon;
    Ref<Graphic> NameText, ServerIDText, LevelText, ActorID;
    std::vector<Ref<CSGUIImage>> VipIcons;

    bool RefreshChatStruct(ChatActorInfo* actor);
    void Awake() override;  // shows the player whose portrait was clicked last

    BOOST_DESCRIBE_CLASS(ChatWindowActorInfo, (Component),
                         (HeadIcon, NameText, ServerIDText, LevelText, ActorID, VipIcons, RefreshChatStruct), (), ())
};

// Base class of the cells in lists of players. One kind is filled by scripts, the other shows a recent chat partner.
class ChatActorCell : public EnhancedScrollerCellViewLua {
public:
    Ref<Graphic> NameText, LevelText, StateText;
    std::vector<Strong<Sprite>> BGSpriteList;
    Ref<CSGUIImage> HeadIcon;
    Ref<UIImage> BGImage, Marker;

    BOOST_DESCRIBE_CLASS(ChatActorCell, (EnhancedScrollerCellViewLua),
                         (NameText, LevelText, StateText, BGSpriteList, HeadIcon, BGImage, Marker), (), ())

protected:
    void ShowBackground(int whichBG);  // no background if negative
};

// A cell that scripts fill.
class ChatWindowActorListItem : public ChatActorCell {
public:
    void Initialize(const std::string& name, const std::string& level, const std::string& icon,
                    const std::string& state, int whichBG);
    void RefreshState(const std::string& state, int whichBG);
    void SetMarker(bool on);
    BOOST_DESCRIBE_CLASS(ChatWindowActorListItem, (ChatActorCell), (Initialize, RefreshState, SetMarker), (), ())
};

class ChatWindowActorListRecentItem : public ChatActorCell {
public:
    Strong<Sprite> OnlineSprite, OfflineSprite;
    Ref<CSGUIWindowLua> mWinLua;

    void SetData(const ChatActorInfo& actor);
    void ShowEntry(int entry);
    void RefreshCellView() override { ShowEntry(dataIndex); }
    // Calls a function of the window's script table with the indices of the entry and the cell.
    void CallLuaFunction(const std::string& name);
    BOOST_DESCRIBE_CLASS(ChatWindowActorListRecentItem, (ChatActorCell),
                         (OnlineSprite, OfflineSprite, mWinLua, CallLuaFunction), (), ())
};

class ChatWindowActorListDelegate : public Component, public ListSource {
public:
    Ref<RecyclingList> Scroller;
    int NumberOfCells = 0;  // only stored for scripts
    float CellHeight = 60;
    Ref<CSGUIWindowLua> WinLua;
    Ref<ChatWindowActorListRecentItem> CellPrefab;

    int GetNumberOfCells(RecyclingList& list) override;
    float GetCellViewSize(RecyclingList&, int) override { return CellHeight; }
    ListCell* GetCellView(RecyclingList& list, int dataIndex, int cellIndex) override;

    void InitData(int n, float h);
    void DoReloadData(float factor);
    void DoRefreshActiveCellViews();
    void DoRefreshCellView(int dataIndex);
    int GetCellViewCurIndex() const;
    // Works like EnhancedScrollerLua::JumpToDataIndex. With a tweenType of 0 it jumps at once.
    void JumpToDataIndex(int dataIndex, float scrollerOffset, float cellOffset, bool useSpacing, int tweenType,
                         float tweenTime, std::function<void()> jumpComplete);

    void Awake() override;
    BOOST_DESCRIBE_CLASS(ChatWindowActorListDelegate, (Component),
                         (Scroller, NumberOfCells, CellHeight, WinLua, CellPrefab, InitData, DoReloadData,
                          DoRefreshActiveCellViews, DoRefreshCellView, GetCellViewCurIndex, JumpToDataIndex),
                         (), ())
};

}  // namespace client
