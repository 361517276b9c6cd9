// Sits on the same object as a cut-scene's director. It lets Lua scripts find the cut-scene by its tag, and gives them
// access to a list of objects.
//
//     TimelineManager.StartWithTag("BossArrives")
//     TimelineManager.SetChildText("BossArrives", 0, "Who wakes me?")
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"

namespace client {

class TimelineBehaviour : public Component {
public:
    std::string tag;  // if empty, the object's name
    std::vector<Ref<SceneObject>> childs;

    // Change an object of the list. Invalid indexes are ignored.
    void SetChildActive(int index, bool active);
    void SetChildText(int index, const std::string& text);

    void Awake() override;

    BOOST_DESCRIBE_CLASS(TimelineBehaviour, (Component), (tag, childs, SetChildActive, SetChildText), (), ())

private:
    SceneObject* Child(int index) const;
};

}  // namespace client
