// Keeps a window clear of the strip that a phone's cutout covers, whichever way the phone is held.
//
//     SafeAreaAdapter::SetCutoutSize(45);                  // once, before the first window
//     window.AddComponent<SafeAreaAdapter>().Init(true, true, 0);
//
// A master follows the turning of the screen and tells all others. Each moves its rectangles only by its own part, so
// that a window that is hidden far away, or on its way in, stays so.
#pragma once

#include "client/Common.h"
#include "client/frame/GlobalEventType.h"
#include "engine/core/Variant.h"
#include "engine/platform/DeviceInfo.h"
#include "engine/ui/RectTransform.h"

namespace client {

struct SafeAreaAdapterModel {
    Ref<RectTransform> Compoment;
    float home = 0;                  // where it stands without a cutout, and where scripts let it slide back to
    float shift = 0, narrowing = 0;  // what is done to it
    void Fit(float newShift, float newNarrowing);
    BOOST_DESCRIBE_CLASS(SafeAreaAdapterModel, (), (Compoment), (), ())
};

class SafeAreaAdapter : public Component {
public:
    static inline int CutoutSize = 0;  // units of the interface

    bool IsFullScreen = false;  // it spans the screen: it gets narrower, too
    int CanOffset = 0;          // moves with the cutout on the left (1), on the right (-1), on both sides (0)
    bool IsMaster = false;
    std::vector<Ref<RectTransform>> adapterChildNodes;
    std::vector<SafeAreaAdapterModel> Sources;
    bool SkipChange = false;

    static void SetCutoutSize(int size) { CutoutSize = size; }
    // How far an element stands aside.
    static Vec3 ShiftOf(const SceneObject& element);
    static std::string GetDeiveModel() { return DeviceInfo::model; }
    static std::string GetDeviceName() { return DeviceInfo::name; }

    void Init();
    // The window's tweens become instant, since they know only one place.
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

// Starts an adapter of a template.
class SafeAreaAdapterInitTrigger : public Component {
public:
    bool isInitInAwake = false;  // else with the event INIT_SAFE_AREA_ADAPTER
    Ref<SafeAreaAdapter> safeAreaAdapter;

    void Awake() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(SafeAreaAdapterInitTrigger, (Component), (isInitInAwake, safeAreaAdapter), (), ())

private:
    void OnAsked(const Variant::List&);
};

}  // namespace client
