// Hides whole layers of the interface for a while: during cut-scenes, or when a boss appears.
//
//     const int id = CSGUIMaskManager::NextId();
//     masks.MaskWindowWithId(id, int(GUIWindowType::WindowUI) | int(GUIWindowType::HUDName));
//     ...
//     masks.UnMaskWindowWithId(id);     // releases the request; other ids may still hide the layers
//
// Of all requests to hide or to show a layer, the latest one holds until its id is released. A request without an id
// replaces all others for its layers.
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/frame/contracts/IGameStateListener.h"
#include "client/gui/masks/GUIMaskBase.h"

namespace client {

class CSGUIMaskManager : public SharedSingletonBehaviour<CSGUIMaskManager>, public IGameStateListener {
public:
    using Types = std::vector<GUIWindowType>;

    int currentMaskValue = 0;  // layers of all objects that are hidden now, as bits of GUIWindowType
    std::vector<Ref<GUIMaskBase>> guiMaskWindows;

    // These return the layers of the objects that this call has hidden, as bits of GUIWindowType.
    int MaskWindow(int maskTypeValue) { return Want(nobody, maskTypeValue, true); }
    int MaskWindow(const Types& windowTypes) { return MaskWindow(GetMaskValue(windowTypes)); }
    int MaskWindowWithId(int id, int maskTypeValue) { return Want(id, maskTypeValue, true); }
    int MaskWindowWithId(int id, const Types& windowTypes) { return MaskWindowWithId(id, GetMaskValue(windowTypes)); }
    int MaskWindowWithId(int id, const Types& includeWindowTypes, const Types& excludeWindowTypes) {
        return MaskWindowWithId(id, GetMaskValue(includeWindowTypes, excludeWindowTypes));
    }
    void UnMaskWindow(int maskTypeValue) { Want(nobody, maskTypeValue, false); }
    void UnMaskWindow(const Types& windowTypes) { UnMaskWindow(GetMaskValue(windowTypes)); }
    void UnMaskWindow(const Types& includeWindowTypes, const Types& excludeWindowTypes) {
        UnMaskWindow(GetMaskValue(includeWindowTypes, excludeWindowTypes));
    }
    // Shows layers until the id is released, even if others hide them.
    void UncoverWithId(int id, int maskTypeValue) { Want(id, maskTypeValue, false); }
    void UnMaskWindowWithId(int id);
    void Reset();

    static int GetMaskValue(const Types& windowTypes);
    // Returns the bits of the included types minus those of the excluded ones. This is a subtraction of numbers, on
    // which stored cut-scenes rely: excluding a type that isn't included changes other bits, too.
    static int GetMaskValue(const Types& includeWindowTypes, const Types& excludeWindowTypes);
    // Returns a new id for C++ callers. Scripts choose smaller ids themselves.
    static int NextId() { return nextId_++; }

    void AddMaskBase(GUIMaskBase* mask);
    void RemoveMaskBase(GUIMaskBase* mask) { std::erase(guiMaskWindows, Ref<GUIMaskBase>(mask)); }

    void LeaveGameState() override { Reset(); }

    BOOST_DESCRIBE_CLASS(CSGUIMaskManager, (Component), (), (), ())

private:
    static constexpr int64_t nobody = std::numeric_limits<int64_t>::min();
    struct Wish {
        int64_t who;
        int layers;
        bool isHidden;
        int number;  // the request's number; each request gets the next one
    };
    int Want(int64_t who, int layers, bool isHidden);
    int Apply();

    std::vector<Wish> wishes_;  // latest last
    int lastWish_ = 0;
    static inline int nextId_ = 1 << 30;
};

}  // namespace client
