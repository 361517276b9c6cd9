// Hides whole layers of the interface for a while: during cut-scenes, when a boss enters.
//
//     const int id = CSGUIMaskManager::NextId();
//     masks.MaskWindowWithId(id, int(GUIWindowType::WindowUI) | int(GUIWindowType::HUDName));
//     ...
//     masks.UnMaskWindowWithId(id);     // unless another id wants it hidden, too
//
// Masks without an id go on until somebody shows those layers by their bits, which ends what the ids want of them, too.
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/frame/contracts/IGameStateListener.h"
#include "client/gui/masks/GUIMaskBase.h"

namespace client {

class CSGUIMaskManager : public SharedSingletonBehaviour<CSGUIMaskManager>, public IGameStateListener {
public:
    using Types = std::vector<GUIWindowType>;

    int currentMaskValue = 0;  // the layers that are hidden now
    std::vector<Ref<GUIMaskBase>> guiMaskWindows;

    // Of the masks that hid now, all their bits.
    int MaskWindow(int maskTypeValue) { return Mask(nobody, maskTypeValue); }
    int MaskWindow(const Types& windowTypes) { return MaskWindow(GetMaskValue(windowTypes)); }
    int MaskWindowWithId(int id, int maskTypeValue) { return Mask(id, maskTypeValue); }
    int MaskWindowWithId(int id, const Types& windowTypes) { return MaskWindowWithId(id, GetMaskValue(windowTypes)); }
    int MaskWindowWithId(int id, const Types& includeWindowTypes, const Types& excludeWindowTypes) {
        return MaskWindowWithId(id, GetMaskValue(includeWindowTypes, excludeWindowTypes));
    }
    void UnMaskWindow(int maskTypeValue);
    void UnMaskWindow(const Types& windowTypes) { UnMaskWindow(GetMaskValue(windowTypes)); }
    void UnMaskWindow(const Types& includeWindowTypes, const Types& excludeWindowTypes) {
        UnMaskWindow(GetMaskValue(includeWindowTypes, excludeWindowTypes));
    }
    // Shows layers, whoever hides them. Once the last such id lets go they are hidden for those who want it still.
    void UncoverWithId(int id, int maskTypeValue);
    void UnMaskWindowWithId(int id);
    void Reset();

    static int GetMaskValue(const Types& windowTypes);
    // Subtracted as numbers, which stored cut-scenes count on: a type that isn't in the first list borrows from others.
    static int GetMaskValue(const Types& includeWindowTypes, const Types& excludeWindowTypes);
    // For hosts. Scripts choose theirs below.
    static int NextId() { return nextId_++; }

    void AddMaskBase(GUIMaskBase* mask);
    // One that comes while its layer is hidden, too.
    void HideLatecomer(GUIMaskBase& mask);
    void RemoveMaskBase(GUIMaskBase* mask) { std::erase(guiMaskWindows, Ref<GUIMaskBase>(mask)); }

    void LeaveGameState() override { Reset(); }

    BOOST_DESCRIBE_CLASS(CSGUIMaskManager, (Component), (), (), ())

private:
    static constexpr int64_t nobody = std::numeric_limits<int64_t>::min();
    int Mask(int64_t id, int maskTypeValue);
    void Show(int maskTypeValue);
    void Sum();

    using Wishes = std::map<int64_t, int>;
    static void Forget(Wishes& wishes, int maskTypeValue);

    Wishes m_MaskValWithId;             // all bits of the masks that each wants hidden
    std::map<int, Wishes> m_Uncovered;  // what each shows: under its id all of it, under others' what these want hidden
    static inline int nextId_ = 1 << 30;
};

}  // namespace client
