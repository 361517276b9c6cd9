/*
 * Shifts windows and their parts away from the screen's cutout and follows the screen's rotation.
 * Init records the nodes with their home positions in Sources, starts listening and fits them to
 * the current orientation. A master hears FIT_SCREEN_FOR_WINDOW and passes the orientation on by
 * EVT_SAFEAREAADPTER to adapters that are not masters. Each record remembers the shift and
 * narrowing it has applied, so a later fit changes only the difference and TakeBack can undo it.
 */
#include "client/gui/screen/SafeAreaAdapter.h"

#include "client/frame/MsgDispatcher.h"
#include "client/gui/windows/CSGUIWindowLua.h"
#include "client/ui/transitions/UITransitionBriskBehaviour.h"
#include "client/ui/transitions/tweens/TweenUITransition.h"
#include "engine/core/Log.h"
#include "engine/ui/CanvasGroup.h"

namespace client {

void SafeAreaAdapter::Init() {
    // The nodes go back before their records are dropped; otherwise the next recording would take
    // a shifted position for the home.
    TakeBack();
    Sources.clear();
    Init(IsFullScreen, IsMaster, CanOffset);
}

void SafeAreaAdapter::Init(bool isFullScreen, bool isMaster, int canOffset) {
    TakeBack();
    IsFullScreen = isFullScreen;
    IsMaster = isMaster;
    CanOffset = canOffset;
    // The tweens under such a window lose their duration and delay for good; TakeBack does not
    // restore them.
    if (GetComponent<CSGUIWindowLua>())
        for (TweenUITransition* tween : sceneObject().GetComponentsInChildren<TweenUITransition>())
            tween->EntryTweenDuration = tween->EntryTweenDelay = tween->ExitTweenDuration = tween->ExitTweenDelay = 0;
    RecordNodes();
    Listen();
    UpdateWindowsSafeSize(DeviceInfo::orientation);
}

// ---- positions

void SafeAreaAdapter::RecordNodes() {
    if (GetComponent<CSGUIWindowLua3DView>()) {
        for (const CanvasGroup* group : sceneObject().GetComponentsInChildren<CanvasGroup>())
            for (Transform* child : group->transform().children())
                if (RectTransform* node = RectTransform::From(child)) Record(*node);
    } else if (GetComponent<CSGUIWindowLua>()) {
        Record(RectTransform::Of(sceneObject()));
    }
    for (const Ref<RectTransform>& node : adapterChildNodes)
        if (node) Record(*node);
}

void SafeAreaAdapter::Record(RectTransform& node) {
    // A node reached in several ways, or known from an earlier Init, is kept once, since two
    // records would shift it twice.
    std::erase_if(Sources, [&](const SafeAreaAdapterModel& known) { return known.Compoment == &node; });
    Sources.push_back({&node, node.localPosition().x});
}

void SafeAreaAdapterModel::Fit(float newShift, float newNarrowing) {
    // With home 100, a shift from 0 to 40 moves the node to 140. Turning to -40 then gives a
    // difference of -80 and the position 60.
    const float moved = newShift - std::exchange(shift, newShift),
                narrowed = newNarrowing - std::exchange(narrowing, newNarrowing);
    if (!Compoment) return;
    const Vec3 place = Compoment->localPosition();
    // A node found at its home gets the whole shift, even if the difference is 0, as when
    // something has reset its position. Elsewhere it moves by the difference and keeps its
    // distance from home.
    const bool isHome = std::fabs(place.x - home) < 0.5f;
    Compoment->SetLocalPosition({isHome ? home + shift : place.x + moved, place.y, 0});
    Compoment->SetSizeDelta(Compoment->sizeDelta() - Vec2{narrowed, 0});
    const SceneObject& object = Compoment->sceneObject();
    // The transitions hold positions of their own, so they get the same differences as the node.
    for (UITransition* each : object.GetComponents<UITransition>()) each->MoveHome({moved, 0}, {-narrowed, 0});
    for (UITransitionBriskBehaviour* each : object.GetComponents<UITransitionBriskBehaviour>())
        each->anchoredPosition.x += moved;
}

void SafeAreaAdapter::TakeBack() {
    for (SafeAreaAdapterModel& source : Sources) source.Fit(0, 0);
}

Vec3 SafeAreaAdapter::ShiftOf(const SceneObject& element) {
    const auto* adapter = element.GetComponentInParent<SafeAreaAdapter>(true);
    if (!adapter) return {};
    for (const SafeAreaAdapterModel& source : adapter->Sources)
        if (source.Compoment && &source.Compoment->sceneObject() == &element) return {source.shift, 0, 0};
    return {};
}

void SafeAreaAdapter::UpdateWindowsSafeSize(ScreenOrientation orientation) {
    const int side = orientation == ScreenOrientation::LandscapeLeft    ? 1
                     : orientation == ScreenOrientation::LandscapeRight ? -1
                                                                        : 0;
    // Orientations other than the two landscapes keep the last fit.
    if (SkipChange || side == 0) return;
    const bool moves = CanOffset == 0 || CanOffset == side;
    // With a CutoutSize of 80, a full-screen window in landscape left moves by 40 and narrows by
    // 80. If its pivot is centred, the left edge comes in by 80 and the right edge stays.
    for (SafeAreaAdapterModel& source : Sources)
        source.Fit(moves ? float(side * (IsFullScreen ? CutoutSize / 2 : CutoutSize)) : 0,
                   IsFullScreen ? float(CutoutSize) : 0);
}

// ---- rotation of the screen

void SafeAreaAdapter::Listen() {
    StopListening();
    heardEvent_ = IsMaster ? GlobalEventType::FIT_SCREEN_FOR_WINDOW : GlobalEventType::EVT_SAFEAREAADPTER;
    if (IsMaster)
        MsgDispatcher::AddEventListener(*heardEvent_, {this, &SafeAreaAdapter::OnScreenTurned});
    else
        MsgDispatcher::AddEventListener(*heardEvent_, {this, &SafeAreaAdapter::OnMasterTold});
}
void SafeAreaAdapter::StopListening() {
    if (!heardEvent_) return;
    // IsMaster may have changed since Listen, so the stored event is used and both handlers are
    // removed.
    MsgDispatcher::RemoveEventListener(*heardEvent_, {this, &SafeAreaAdapter::OnScreenTurned});
    MsgDispatcher::RemoveEventListener(*heardEvent_, {this, &SafeAreaAdapter::OnMasterTold});
    heardEvent_.reset();
}

void SafeAreaAdapter::OnScreenTurned(const Parms&) {
    const ScreenOrientation orientation = DeviceInfo::orientation;
    // A receiver may destroy this adapter during the message, so its existence is checked before
    // it fits itself.
    const Ref<SafeAreaAdapter> self = this;
    MsgDispatcher::SendMessage(GlobalEventType::EVT_SAFEAREAADPTER, {orientation});
    if (self) UpdateWindowsSafeSize(orientation);
}
void SafeAreaAdapter::OnMasterTold(const Parms& parms) {
    // An error is logged with the window's name and does not reach the dispatcher.
    try {
        if (parms.empty()) throw BadArgument("the message about the screen's rotation contains no orientation");
        UpdateWindowsSafeSize(parms[0].As<ScreenOrientation>());
    } catch (const std::exception& error) {
        LogError("自适应报错了；窗口：{0}  报错：{1}", name(), error.what());
    }
}

// ---- SafeAreaAdapterInitTrigger: initialises the adapter of a window that was created from a template

void SafeAreaAdapterInitTrigger::Awake() {
    // The trigger either initialises its adapter at once or waits for the event, which can then
    // initialise it repeatedly.
    if (isInitInAwake)
        OnAsked({});
    else
        MsgDispatcher::AddEventListener(GlobalEventType::INIT_SAFE_AREA_ADAPTER,
                                        {this, &SafeAreaAdapterInitTrigger::OnAsked});
}
void SafeAreaAdapterInitTrigger::OnDestroy() {
    MsgDispatcher::RemoveEventListener(GlobalEventType::INIT_SAFE_AREA_ADAPTER,
                                       {this, &SafeAreaAdapterInitTrigger::OnAsked});
}
void SafeAreaAdapterInitTrigger::OnAsked(const Variant::List&) {
    if (safeAreaAdapter) safeAreaAdapter->Init();
}

}  // namespace client
