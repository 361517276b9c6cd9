/*
 * Fills a text field with the scene's object names or with the component members of one object.
 * Update limits the pace and takes the text from the derived panel's Content, which builds it from
 * scratch.
 */
#include "client/debug/reflection/RuntimePanels.h"

#include "client/debug/SceneRoots.h"
#include "client/debug/reflection/ReflectTreeObject.h"
#include "engine/core/Time.h"
#include "engine/core/Transform.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/text/Text.h"

namespace client {

void RuntimePanel::Update() {
    if (!m_Text || Time::unscaledTime() < due_) return;
    // Counts from now, so a long gap leads to one update rather than several.
    due_ = Time::unscaledTime() + 1;
    m_Text->SetText(Content());
}

// Adds a line for the object and for each object below it, until `left` lines have been added.
static void List(const SceneObject& object, int depth, int& left, std::string& text) {
    // The limit is shared by reference across all roots and levels, so it bounds the whole list.
    if (left-- <= 0) return;
    text +=
        fmt::format("{}{}{}\n", std::string(size_t(depth) * 2, ' '), object.activeSelf() ? "" : "- ", object.name());
    for (const Transform* child : object.transform().children()) List(child->sceneObject(), depth + 1, left, text);
}
std::string RuntimeHierarchy::Content() const {
    std::string text;
    int left = 300;
    for (const SceneObject* root : SceneRoots()) List(*root, 0, left, text);
    return text;
}

std::string RuntimeInspector::Content() const {
    const SceneObject* object = m_Name ? SceneObject::Find(m_Name->text()) : nullptr;
    if (!object) return "";
    std::string text;
    for (const auto& component : object->components()) {
        const auto tree = ReflectionDebugger::ReflectTreeObject::Create(component->type().shortName, component.get());
        // One level is enough, as the loop reads just the direct children.
        tree->Refresh();
        for (const auto& member : tree->children)
            text += fmt::format("{}.{} = {}\n", tree->name, member->name, member->GetToStringValue());
    }
    return text;
}

}  // namespace client
