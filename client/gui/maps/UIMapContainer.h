// Common base of the mini map and the area map: the local player's arrow on a picture of the ground, the path ahead as
// a row of points, and taps that send the player somewhere.
//
//     map.rate = {4, 4};  map.offset = {-256, -256};        // map units per metre; position of the world's origin
//     map.CalculationSignPosition(sign, {62, 54});          // puts a marker there
//
// The whole map is rotated by `mapRot`. Markers that must stay upright are rotated back.
#pragma once

#include "client/gui/kit/CSGUIWidgetBase.h"
#include "client/gui/maps/TeleportChain.h"
#include "engine/core/Claimed.h"
#include "engine/ui/events/PointerEventData.h"

namespace client {

// How the present walk was started: not at all, by a tap on the map, or by a script.
enum class FindMode { NoFind = 0, ClickFind = 1, ToggleFind = 2 };
BOOST_DESCRIBE_ENUM(FindMode, NoFind, ClickFind, ToggleFind)

class UIMapContainer : public CSGUIWidgetBase, public PointerClickHandler {
public:
    int uiCameraIndex = 1;
    bool isDebug = true;
    bool Test = false;  // updates all markers in each frame, to try out `rate` and `offset`
    Vec2 rate = Vec2::one, offset;
    float mapRot = 0, rotOffset = 0;  // degrees; rotOffset only turns the player's arrow
    float roadPointLen = 5;           // metres between two points of the path
    Ref<UIImage> mapImg;
    Ref<RectTransform> mapContainer;  // receives the taps and holds the markers
    Ref<Transform> roadPointParent;
    Ref<SceneObject> signPrefab, RoadPointPrefab;
    Ref<RectTransform> myPlayerSign, flagSign;
    std::vector<Strong<Sprite>> iconList;

    Vec2 LocalPosToMapPos(const Vec2& point) const { return (point - offset) / rate; }
    void CalculationSignPosition(RectTransform& sign, const Vec2& place) const;
    // Starts a walk to `targetPos`, and places the marker of the goal at `mapPos`, the tapped position on the map.
    virtual void WalkPath(const Vec2& mapPos, const Vec2& targetPos);
    void ClearPath();
    FindMode findMode() const { return findMode_; }
    const TeleportChain& chain() const { return chain_; }

    // Returns points along a path: one every `spacing` metres from the first corner, ignoring heights.
    static std::vector<Vec2> PointsAlong(std::span<const Vec3> way, float spacing);

    void Awake() override;
    void Update() override;
    void OnDestroy() override;
    void OnPointerClick(PointerEventData& event) override;

    BOOST_DESCRIBE_CLASS(UIMapContainer, (CSGUIWidgetBase),
                         (uiCameraIndex, isDebug, Test, rate, offset, mapRot, rotOffset, roadPointLen, mapImg,
                          mapContainer, roadPointParent, signPrefab, RoadPointPrefab, myPlayerSign, flagSign, iconList),
                         (), ())

protected:
    // Returns where a tap leads, or nothing if the player can't get there.
    virtual std::optional<Vec2> Reachable(const Vec2& place) const = 0;
    virtual void Tapped(const Vec2& mapPos, const Vec2& target) {}
    virtual void Missed() {}  // called for a tap beside the map
    virtual void PlaceSigns() = 0;
    virtual void ShowHero(const Transform& hero);
    virtual std::vector<RectTransform*> GoalMarks() const { return {flagSign.get()}; }
    virtual void ShowGoal() { Show(flagSign, true); }
    virtual void HideGoal() { Show(flagSign, false); }
    virtual void ArriveNextTransferPoint(const Variant::List& message);
    virtual void GetTransferList(const Variant::List& message) = 0;

    void BeginWalk(FindMode mode, const Vec2& targetPos);
    void Turn(Transform* sign) const;  // turns a marker upright
    RectTransform& MakeSign() const;
    static void Show(const Ref<RectTransform>& mark, bool shown);

    TeleportChain chain_;
    FindMode findMode_ = FindMode::NoFind;
    Vec2 _curTargetPos;

private:
    void ShowArrow(bool isHeroThere);
    bool IsOnWayToGoal() const;
    void RefreshWay();
    void DrawPath(const Vec3& hero);
    RectTransform& GetOrCreateRoadPathChild(int index);

    static constexpr float UpdateRoadPointTime = 0.6f;
    float UpdateRoadPointTimer = -UpdateRoadPointTime;
    bool isFindingPath = false;
    Claim<bool> arrowIsOff_;  // hides the arrow while there is no local player
};

}  // namespace client
