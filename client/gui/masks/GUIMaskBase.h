// Base class of components that hide their object while one of the object's interface layers (GUIWindowType) is hidden.
//
//     class GUIMaskGameObject : public GUIMaskBase {
//         void Hide() override { ClaimSwitch(off_.emplace_back(), sceneObject(), false); }
//     };
//
// CSGUIMaskManager decides when, from the requests of all callers.
#pragma once

#include "client/gui/masks/GUIWindowType.h"
#include "engine/core/ClaimsByObject.h"
#include "engine/core/Component.h"

namespace client {

class GUIMaskBase : public Component {
public:
    int windowType = 0;  // the layers it belongs to, as bits of GUIWindowType
    bool currentMaskState = false;
    bool isMaskInStart = false;  // also obeys requests that were made before this object existed
    // The mask ignores all requests up to this number, because they were made before it existed. 0 if `isMaskInStart`
    // is set.
    int lastIgnored = 0;

    int MaskWindow();  // hides the object; returns `windowType`, or 0 if the object was masked already
    void UnMaskWindow();
    // While the object is masked, disables the components of `part` that only work while their window is shown (see
    // OnlyWhileShown). Called for windows that open behind the mask.
    void Rest(const SceneObject& part);
    // Returns whether `value` contains one of the mask's layers. The comparison is signed, so that a mask of type
    // `None` (-1) doesn't match `None`.
    bool IsContainCurrentType(int value) const { return (value & windowType) > 0; }

    void Start() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(GUIMaskBase, (Component), (windowType, isMaskInStart), (), ())

protected:
    virtual void Hide() = 0;
    virtual void Restore() {}  // undoes changes that don't end with the claims below
    bool CheckState(bool state) { return std::exchange(currentMaskState, state) != state; }

    std::vector<Claim<bool>> off_;
    std::vector<Claim<int>> layers_;
};

}  // namespace client
