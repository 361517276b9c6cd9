// Keeps a window clear of a phone's cutout, whichever way the phone is held.
//
//     SafeAreaAdapter::SetCutoutSize(45);                  // once, before the first window
//     window.AddComponent<SafeAreaAdapter>().Init(true, true, 0);
//
// A master reacts to the rotation of the screen and notifies all other adapters. Each adapter only adds or removes its
// own offset, so that windows that are hidden off the screen or just sliding in aren't disturbed.
#pragma once

#include "client/Common.h"
#include "client/frame/GlobalEventType.h"
#include "engine/core/Variant.h"
#include "engine/platform/DeviceInfo.h"
#include "engine/ui/RectTransform.h"

namespace client {

struct SafeAreaAdapterModel {
    Ref<RectTransform> Compoment;
    float home = 0;                  // position without a cutout, to which scripts may let the window slide back
    float shift = 0, narrowing = 0;  // by how much the element has been moved and narrowed because of the cutout
    void Fit(float newShift, float newNarrowing);
    BOOST_DESCRIBE_CLASS(SafeAreaAdapterModel, (), (Compoment), (), ())
};

class SafeAreaAdapter : public Component {
public:
    static inline int CutoutSize = 0;  // in units of the interface

    // the window spans the whole screen, so it is also made narrower by the size of the cutout
    bool IsFullScreen = false;
    int CanOffset = 0;  // the window only moves if the cutout is on this side: left (1), right (-1), either (0)
    bool IsMaster = false;
    std::vector<Ref<RectTransform>> adapterChildNodes;
    std::vector<SafeAreaAdapterModel> Sources;
    bool SkipChange = false;

    static void SetCutoutSize(int size) { CutoutSize = size; }
    // Returns the offset that an adapter has given to an element.
    static Vec3 ShiftOf(const SceneObject& element);
    static std::string GetDeiveModel() { return DeviceInfo::model; }
    static std::string GetDeviceName() { return DeviceInfo::name; }

    void Init();
    // Starts to keep the window clear of the cutout. Sets the durations of the window's tweens to 0, since their end
    // positions don't take the cutout into account.
    void Init(bool isFullScreen, bool isMaster, int canOffset);
    void SetSkipChange(bool skip) { SkipChange = skip; }
    void UpdateWindowsSafeSize(ScreenOrientation orientation);

    void OnDestroy() override { StopListening(); }

    BOOST_DESCRIBE_CLASS(SafeAreaAdapter, (Component),
                         (CutoutSize, IsFullScreen, CanOffset, IsMaster, adapterChildNodes, SkipChange, SetCutoutSize,
                          GetDeiveModel, GetDeviceName, (void(bool, bool, int))Init, SetSkipChange),
                         (), ())

private:
    using Parms = Variant::List;
    void RecordNodes();
    void Record(RectTransform& node);
    void TakeBack();
    void Listen();
    void StopListening();
    void OnScreenTurned(const Parms& parms);
    void OnMasterTold(const Parms& parms);

    std::optional<GlobalEventType> heardEvent_;
};

// Initialises the SafeAreaAdapter of a window that is created from a template, so that no code has to call `Init`.
class SafeAreaAdapterInitTrigger : public Component {
public:
    bool isInitInAwake = false;  // if not set, initialises at the event INIT_SAFE_AREA_ADAPTER
    Ref<SafeAreaAdapter> safeAreaAdapter;

    void Awake() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(SafeAreaAdapterInitTrigger, (Component), (isInitInAwake, safeAreaAdapter), (), ())

private:
    void OnAsked(const Variant::List&);
};

}  // namespace client
