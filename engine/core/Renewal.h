// Resets a used copy of a template to the original's state, for pools: an object must not remember its last use.
//
//     const Renewal parts(copy, original);                  // when the copy is made
//     parts.SwitchOff();                                    // after its use
//     if (!parts.Renew(BeginsAnew)) Destroy(copy);
//     if (!parts.PutInPlace()) Destroy(copy);               // before its next use: it may have been moved meanwhile
//
// Both return false if the copy has lost a part. All objects stay, and so do the components for which `beginsAnew`
// returns true, after it has reset the state that isn't in saved fields. The other components are destroyed, and new
// ones take their place, whose hooks run when the object is activated. References inside the copy lead to the new
// components; other references to the old ones become null.
#pragma once

#include "engine/core/TreeBuilder.h"

namespace engine {

class Renewal {
public:
    Renewal(SceneObject& copy, SceneObject& original);
    // Deactivates the copy and ends all claims on it.
    void SwitchOff() const;
    bool Renew(TreeBuilder::BeginsAnew beginsAnew) const;
    // Restores the copy's parts: their position in the hierarchy, placement, name, tag and layer, and whether objects
    // and components are switched on. The copy itself stays inactive.
    bool PutInPlace() const;
    // Returns the objects that were attached below the copy during its use and don't belong to the template.
    std::vector<Ref<SceneObject>> Strangers() const;

private:
    struct Part {
        Ref<SceneObject> object, original;
        int parent;    // index in `parts_`, where parents come first; -1 for the copy itself
        int index;     // the sibling index
        int children;  // number of children that the original object has in the template
    };
    void Add(SceneObject& object, SceneObject& original, int parent);
    void BringHome() const;
    bool IsWhole() const;

    std::vector<Part> parts_;
    std::string name_;
};

}  // namespace engine
