// The large map of a scene. Scripts add the places on it one by one:
//
//     map.rate, map.offset = Vector2(4, 4), Vector2(-256, -256)
//     map:InitMapView(1, "Village", "village_map", false)
//     map:AddMapItem(entry)                                      -- an object with a UIAreaMapItem
//
// A tap sends the event EVT_ON_CLICK_AREAMAP and calls the scripts' `onClickAreaMap`, which lets the local player walk
// there.
#pragma once

#include "client/gui/maps/UIAreaMapItem.h"
#include "client/gui/maps/UIMapContainer.h"

namespace client {

class UIAreaMapContainer : public UIMapContainer {
public:
    Ref<RectTransform> flyBtn_tran;  // marks the goal instead of `flagSign` while the player may fly there
    Ref<RectTransform> NoMove_tran;  // marker at the tapped position, which scripts show
    int OperationNum = 0;            // how often the player may still fly to a place on the map
    Ref<Graphic> map_Name_Txt, player_pos_Txt, flyNum_Txt;
    std::vector<Ref<SceneObject>> transfer_ActiveList, godevil_List, speicalIcon_List;
    Ref<RectTransform> moveEntitySign;

    void InitMapView(int mId, const std::string& mapName, const std::string& mapSourceName, bool rotateMapImage);
    void AddMapItem(SceneObject* go);
    const std::vector<Ref<UIAreaMapItem>>& items() const { return staticItemList; }

    // Shows the path of a walk that the scripts have already started.
    void LuaCall_WalkPath(const Vec2& targetPos);
    void WritePathByOldInfo(const Vec2& Pos1, const Vec2& Pos2) { WalkPath(Pos1, Pos2); }
    void SetSignalNum(int index) { OperationNum = index; }

    // ---- visibility of markers; teleports are hidden at first
    void ShowOneActiveTransfer(int transferId) { ShowTransfers(transferId, true); }
    void HideOneActiveTransfer(int transferId) { ShowTransfers(transferId, false); }
    void ShowAllActiveTransfer() { ShowTransfers(std::nullopt, true); }
    void HideAllActiveTransfer() { ShowTransfers(std::nullopt, false); }
    void GodevilChange(int areaId, int colorId);  // shows an area's marker in colour 1, 2 or 4; ignores other colours
    void SpeicalIconChange(int areaId, int iconType);
    void SetSpeicalIcon(int areaId, float tx, float ty);
    void ShowOrHideSignByType(int ty, bool b);
    void ShowOrHideSignExceptType(int ty, bool b);
    void ShowOrHideAllSign(bool b);
    Sprite* GetSpriteByIndex(int index) const;

    // ---- the marker of one more creature besides the local player
    void SetMoveEntity(int id);
    void SetMoveEntityShowFlag(bool showFlag);
    void SetMoveEntityPos(const Vec2& pos);
    void ResetMoveEntity() { moveEntity_ = 0; }

    void Update() override;

    BOOST_DESCRIBE_CLASS(UIAreaMapContainer, (UIMapContainer),
                         (flyBtn_tran, NoMove_tran, OperationNum, map_Name_Txt, player_pos_Txt, flyNum_Txt,
                          transfer_ActiveList, godevil_List, speicalIcon_List, moveEntitySign, InitMapView, AddMapItem,
                          LuaCall_WalkPath, WritePathByOldInfo, SetSignalNum, ShowOneActiveTransfer,
                          HideOneActiveTransfer, ShowAllActiveTransfer, HideAllActiveTransfer, GodevilChange,
                          SpeicalIconChange, SetSpeicalIcon, ShowOrHideSignByType, ShowOrHideSignExceptType,
                          ShowOrHideAllSign, SetMoveEntity, SetMoveEntityShowFlag, SetMoveEntityPos, ResetMoveEntity),
                         (), ())

private:
    std::optional<Vec2> Reachable(const Vec2& place) const override;
    void Tapped(const Vec2& mapPos, const Vec2& target) override;
    void PlaceSigns() override;
    void ShowHero(const Transform& hero) override;
    std::vector<RectTransform*> GoalMarks() const override {
        return {flagSign.get(), flyBtn_tran.get(), NoMove_tran.get()};
    }
    void ShowGoal() override;
    void HideGoal() override;
    void GetTransferList(const Variant::List& message) override;
    void InitSign(UIAreaMapItem& item);
    void ShowTransfers(std::optional<int> id, bool shown);
    Sprite* Slot(int index) const;

    std::vector<Ref<UIAreaMapItem>> staticItemList;
    int mapId = 0;
    int moveEntity_ = 0;  // id of the entity that is shown as a moving marker
    bool moveSignShow = false;
};

}  // namespace client
