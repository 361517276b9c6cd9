// Hides its object while somebody masks one of its layers.
//
//     class GUIMaskGameObject : public GUIMaskBase {
//         void Hide() override { ClaimSwitch(off_.emplace_back(), sceneObject(), false); }
//     };
//
// CSGUIMaskManager decides when, whoever and however many ask.
#pragma once

#include "client/gui/masks/GUIWindowType.h"
#include "engine/core/ClaimsByObject.h"
#include "engine/core/Component.h"

namespace client {

class GUIMaskBase : public Component {
public:
    int windowType = 0;  // the bits to which it answers
    bool currentMaskState = false;
    bool isMaskInStart = false;  // hides at once when its layer is masked already
    int lastIgnored = 0;         // else of the manager's wishes those up to this one don't concern it

    int MaskWindow();  // its bits when it hid now, else 0
    void UnMaskWindow();
    // The bits are compared as a signed number: of `None` and `None` too little is left.
    bool IsContainCurrentType(int value) const { return (value & windowType) > 0; }

    void Start() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(GUIMaskBase, (Component), (windowType, isMaskInStart), (), ())

protected:
    virtual void Hide() = 0;
    virtual void Restore() {}  // what these don't
    bool CheckState(bool state) { return std::exchange(currentMaskState, state) != state; }

    std::vector<Claim<bool>> off_;
    std::vector<Claim<int>> layers_;
};

}  // namespace client
