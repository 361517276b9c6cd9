/*
 * Registers the mask in its rectangle's roles while it is enabled. Enabling and disabling count as
 * a structure change for the canvas, a new size or pivot only as a change of the clips.
 */
#include "engine/ui/RectMask.h"

#include "engine/core/SceneObject.h"
#include "engine/ui/Canvas.h"

namespace engine {

void RectMask::OnEnable() {
    RectTransform& rect = RectTransform::Of(sceneObject());
    rect.roles.mask = this;
    rect.AddListener(this);
    Canvas::NoteStructure(rect);
}
void RectMask::OnDisable() {
    RectTransform& rect = RectTransform::Of(sceneObject());
    RectTransform::Leave(rect.roles.mask, *this);
    rect.RemoveListener(this);
    Canvas::NoteStructure(rect);
}
void RectMask::RectChanged() {
    Canvas::NoteClips(transform());
}

}  // namespace engine
