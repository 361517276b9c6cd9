// Hides its object while somebody masks one of its layers.
//
//     class GUIMaskGameObject : public GUIMaskBase {
//         void Hide() override { ClaimSwitch(off_.emplace_back(), sceneObject(), false); }
//     };
//
// It is hidden once, however many ask for it, and shown when the last of them lets go.
#pragma once

#include "client/gui/masks/GUIWindowType.h"
#include "engine/core/ClaimsByObject.h"
#include "engine/core/Component.h"
#include "engine/core/Lists.h"

namespace client {

class GUIMaskBase : public Component {
public:
    int windowType = 0;  // the bits to which it answers
    bool currentMaskState = false;
    bool isMaskInStart = false;  // hides at once when its layer is masked already

    // The type bits when it hid now, else 0.
    virtual int MaskWindow(int typeVal);
    virtual void UnMaskWindow(int typeVal);
    virtual void ResetWindow() { UnMaskWindow(windowType); }
    // The bits are compared as a signed number: of `None` and `None` too little is left.
    bool IsContainCurrentType(int value) const { return (value & windowType) > 0; }
    // The manager notes under which ids it was asked for.
    void WantHidden(int64_t id) {
        if (!Contains(wantedBy_, id)) wantedBy_.push_back(id);
    }
    bool IsLastToLetGo(int64_t id) { return std::erase(wantedBy_, id) > 0 && wantedBy_.empty(); }

    void Start() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(GUIMaskBase, (Component), (windowType, isMaskInStart), (), ())

protected:
    virtual void Hide() = 0;
    virtual void Restore() {}  // what these don't
    bool CheckState(bool state) { return std::exchange(currentMaskState, state) != state; }

    std::vector<int64_t> wantedBy_;
    std::vector<Claim<bool>> off_;
    std::vector<Claim<int>> layers_;
};

}  // namespace client
