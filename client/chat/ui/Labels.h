// Access to the texts of a template, whichever text component it uses. Missing objects are ignored.
#pragma once

#include "engine/core/SceneObject.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/text/AnyText.h"

namespace client {

inline void WriteLabel(Graphic* label, const std::string& text) {
    if (auto* letters = dynamic_cast<AnyText*>(label)) letters->SetText(text);
}
inline void WriteLabel(const SceneObject* object, const std::string& text) {
    if (object) WriteLabel(object->GetComponentInChildren<Graphic>(true), text);
}
// Returns the text of the child at the given path.
inline std::string ReadLabel(const Transform& parent, std::string_view path) {
    const Transform* child = parent.Find(path);
    const auto* letters = child ? dynamic_cast<const AnyText*>(child->GetComponent<Graphic>()) : nullptr;
    return letters ? letters->text() : "";
}
inline void ShowObject(SceneObject* object, bool visible) {
    if (object) object->SetActive(visible);
}
inline void ShowChild(const Transform& parent, std::string_view path, bool visible) {
    if (Transform* child = parent.Find(path)) child->sceneObject().SetActive(visible);
}

}  // namespace client
