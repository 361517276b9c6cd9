/*
 * Turns a script's list of {path, opcode, values} entries into calls on scene nodes.
 * SubmitViewTable walks the list, finds each node below the root and hands it with its entry to
 * Apply, which selects the operation by the opcode. Sprite atlas and material changes go through
 * the nearest widget at or above the node, while the others act on the node's object or its
 * components.
 */
#include "client/script_api/ui/ViewTable.h"

#include "client/gui/kit/CSGUIWidgetBase.h"
#include "client/ui/touch/TouchEvent.h"
#include "engine/lua/ScriptCall.h"

namespace client {
namespace {

// Positions within an entry, counted from 1 as in Lua: in {"Head/Name", 8, "Anna"} the path is at
// 1, the opcode 8 at 2 and the text at 3.
constexpr int TABLE_INDEX = 1, TABLE_OPCODE = 2, firstValue = 3;

// Starts at the node itself, so a widget on the node wins over those of its parents. If there is
// none, the exception also ends SubmitViewTable: earlier changes stay, later entries aren't
// applied.
CSGUIWidgetBase& WidgetAbove(const Transform& node) {
    for (const Transform* at = &node; at; at = at->parent())
        if (auto* widget = at->GetComponent<CSGUIWidgetBase>()) return *widget;
    throw MissingObject(fmt::format("no widget stands above {}", node.name()));
}

// Ignores unknown type names and components that the object doesn't have.
void Switch(const SceneObject& object, const std::string& kind, bool on) {
    const Type* type = Type::Find(kind);
    if (Component* found = type ? object.GetComponent(*type) : nullptr) found->SetEnabled(on);
}

void Apply(Transform& node, int operation, const ScriptTable& entry) {
    SceneObject& object = node.sceneObject();
    // May be null. A dynamic_cast of null gives null, so the text and image cases need no check of
    // their own.
    auto* graphic = object.GetComponent<Graphic>();
    switch (operation) {
        case 2:
            return object.SetActive(entry.Get<bool>(firstValue));
        case 4:
            return WidgetAbove(node).SetSpriteAtlas(&object, entry.Get<std::string>(firstValue), false, false);
        case 8:
            if (auto* text = dynamic_cast<AnyText*>(graphic)) text->SetText(entry.Get<std::string>(firstValue));
            return;
        case 9:
            if (graphic) graphic->SetColor(entry.Get<Color>(firstValue));
            return;
        // Takes two values: the group's name at position 3 and a number at position 4.
        case 11:
            if (graphic)
                WidgetAbove(node).SetSpriteMaterialGroup(entry.Get<std::string>(firstValue),
                                                         entry.Get<int>(firstValue + 1), *graphic);
            return;
        case 13:
            if (auto* image = dynamic_cast<UIImage*>(graphic)) image->SetOverrideSprite(entry.Get<Sprite*>(firstValue));
            return;
        case 14:
        case 15:
            return Switch(object, entry.Get<std::string>(firstValue), operation == 15);
        case 61:
            TouchEvent::Get(object)->OnClickListen = entry.Get<TouchEvent::Listener>(firstValue);
            return;
        // Unknown opcodes are skipped, so the rest of the table still takes effect.
        default:
            return;
    }
}

}  // namespace

// Applies all changes in order. Each path is resolved once per call. A change may run scripts, which may submit tables
// of their own or destroy the node.
void ViewTable::SubmitViewTable(SceneObject& root, const ScriptTable& changes) {
    // Paths without a node are stored as well, with an empty reference, so they too are searched
    // only once.
    std::unordered_map<std::string, Ref<Transform>> nodes;
    // Read once: entries that scripts append while the changes are applied aren't visited.
    const int count = changes.length();
    for (int i = 1; i <= count; ++i) {
        const Variant value = changes.Get<Variant>(i);
        const auto* held = std::get_if<Variant::Shared>(&value.value());
        // Skips entries that aren't tables: scripts may write `isNew and {...}`, which can be false.
        if (!held || *held->type != typeid(ScriptTable)) continue;
        const auto entry = value.As<std::shared_ptr<ScriptTable>>();
        auto [node, isNew] = nodes.try_emplace(entry->Get<std::string>(TABLE_INDEX));
        if (isNew) node->second = root.transform().Find(node->first);
        if (node->second) Apply(*node->second, entry->Get<int>(TABLE_OPCODE), *entry);
    }
}

}  // namespace client
