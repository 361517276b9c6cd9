/*
 * Makes a cut-scene known under its tag when its object awakes, and changes the objects in its
 * list when TimelineManager asks for it.
 */
#include "client/cutscene/TimelineBehaviour.h"

#include "client/cutscene/TimelineManager.h"
#include "engine/ui/text/AnyText.h"

namespace client {

void TimelineBehaviour::Awake() {
    // The tag must be final before Add, which files the behaviour under it.
    if (tag.empty()) tag = name();
    if (GetComponent<Director>()) TimelineManager::Add(*this);
}

SceneObject* TimelineBehaviour::Child(int index) const {
    return index >= 0 && index < int(childs.size()) ? childs[size_t(index)].get() : nullptr;
}

void TimelineBehaviour::SetChildActive(int index, bool active) {
    if (SceneObject* child = Child(index)) child->SetActive(active);
}

void TimelineBehaviour::SetChildText(int index, const std::string& text) {
    SceneObject* child = Child(index);
    if (auto* writing = child ? child->GetComponent<AnyText>() : nullptr) writing->SetText(text);
}

}  // namespace client
