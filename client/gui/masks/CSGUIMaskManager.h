// Hides whole layers of the interface for a while: during cut-scenes, when a boss enters.
//
//     const int id = CSGUIMaskManager::NextId();
//     masks.MaskWindowWithId(id, int(GUIWindowType::WindowUI) | int(GUIWindowType::HUDName));
//     ...
//     masks.UnMaskWindowWithId(id);     // unless another id wants it hidden, too
//
// Of all that want a layer hidden or shown the latest holds, until he lets go. Who asks without an id ends what the
// others want of those layers.
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/frame/contracts/IGameStateListener.h"
#include "client/gui/masks/GUIMaskBase.h"

namespace client {

class CSGUIMaskManager : public SharedSingletonBehaviour<CSGUIMaskManager>, public IGameStateListener {
public:
    using Types = std::vector<GUIWindowType>;

    int currentMaskValue = 0;  // all bits of the masks that hide now
    std::vector<Ref<GUIMaskBase>> guiMaskWindows;

    // Of the masks that hid by this call, all their bits.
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
    // Shows layers, whoever hides them, until it lets go.
    void UncoverWithId(int id, int maskTypeValue) { Want(id, maskTypeValue, false); }
    void UnMaskWindowWithId(int id);
    void Reset();

    static int GetMaskValue(const Types& windowTypes);
    // Subtracted as numbers, which stored cut-scenes count on: a type that isn't in the first list borrows from others.
    static int GetMaskValue(const Types& includeWindowTypes, const Types& excludeWindowTypes);
    // For hosts. Scripts choose theirs below.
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
        int number;  // of all that were ever made
    };
    int Want(int64_t who, int layers, bool isHidden);
    int Apply();

    std::vector<Wish> wishes_;  // the latest last
    int lastWish_ = 0;
    static inline int nextId_ = 1 << 30;
};

}  // namespace client
