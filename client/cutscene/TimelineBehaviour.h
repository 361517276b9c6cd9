// Beside the director of a cut-scene: makes it known to the scripts by its tag, and keeps objects for them.
//
//     TimelineManager.StartWithTag("BossArrives")
//     TimelineManager.SetChildText("BossArrives", 0, "Who wakes me?")
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"

namespace client {

class TimelineBehaviour : public Component {
public:
    std::string tag;  // empty: the object's name
    std::vector<Ref<SceneObject>> childs;

    // Indexes without a child do nothing.
    void SetChildActive(int index, bool active);
    void SetChildText(int index, const std::string& text);

    void Awake() override;

    BOOST_DESCRIBE_CLASS(TimelineBehaviour, (Component), (tag, childs, SetChildActive, SetChildText), (), ())

private:
    SceneObject* Child(int index) const;
};

}  // namespace client
