// A used copy of a template becomes as new: for pools, whose objects must not remember their last life.
//
//     const Renewal parts(copy, original);                  // when it is made
//     parts.SwitchOff();                                    // after its use
//     if (!parts.Renew(BeginsAnew)) Destroy(copy);
//     if (!parts.PutInPlace()) Destroy(copy);               // before the next: somebody may still have moved it
//
// False: it has lost a part. Its objects stay, and so do the components that `beginsAnew` is true for: it lets them
// forget what no saved field holds. All others end with their hooks, and new ones take their place, which wake with the
// object. References inside the copy lead to the new ones; others that led to the old ones test as none.
#pragma once

#include "engine/core/TreeBuilder.h"

namespace engine {

class Renewal {
public:
    Renewal(SceneObject& copy, SceneObject& original);
    // Whoever claimed something of it has lost that.
    void SwitchOff() const;
    bool Renew(TreeBuilder::BeginsAnew beginsAnew) const;
    bool PutInPlace() const;  // named and switched as in the original, too
    // What hangs on it and is no part of it.
    std::vector<Ref<SceneObject>> Strangers() const;

private:
    struct Part {
        Ref<SceneObject> object, original;
        int parent;    // among the parts, which comes first; -1: it is the copy itself
        int index;     // among the parent's children
        int children;  // that are parts
    };
    void Add(SceneObject& object, SceneObject& original, int parent);
    void BringHome() const;
    bool IsWhole() const;

    std::vector<Part> parts_;
    std::string name_;
};

}  // namespace engine
