#include "client/gui/windows/CSGUIItemIcon.h"

#include "client/assets/loaders/CloneUtility.h"
#include "engine/files/Files.h"

namespace client {

using Nodes = std::vector<CSGUIItemIcon::DynamicChildNodes>;

static int KeyOf(const Nodes& nodes, size_t place) {
    return nodes[place].id >= 0 ? nodes[place].id : int(place);
}
static int GrandchildOf(int key, size_t child) {
    return CSGUIItemIcon::GRANDCHILD_OFFSET + key * CSGUIItemIcon::GRANDCHILD_INDEX + int(child);
}

// ---- child nodes of the icon

void CSGUIItemIcon::EnterSelfNodes() {
    if (std::exchange(m_HasInitSelfChildNodes, true)) return;
    for (size_t i = 0; i < m_DynamicChildNodes.size(); ++i) {
        const DynamicChildNodes& each = m_DynamicChildNodes[i];
        if (!each.target) continue;
        const int key = KeyOf(m_DynamicChildNodes, i);
        Enter(each, key, *each.target);
        if (m_ShouldSort) m_DynamicChildList.push_back({each.target, key});
    }
}

void CSGUIItemIcon::Enter(const DynamicChildNodes& description, int key, Transform& node) {
    Note(key, node);
    if (!description.extractChildren) return;
    const std::vector<Transform*> children = node.children();
    for (size_t i = 0; i < children.size(); ++i) Note(GrandchildOf(key, i), *children[i]);
}

void CSGUIItemIcon::Note(int index, Transform& node) {
    if (!m_DynamicChildrenLookup.try_emplace(index, &node).second)
        LogError("{} has a second node {}: \"{}\"", name(), index, node.name());
}

// ---- access by number

Transform* CSGUIItemIcon::GetChildTransform(int index) {
    if (index == -1 || index == -2) return CSGUIWindowLua::GetChildTransform(index);
    EnterSelfNodes();
    auto found = m_DynamicChildrenLookup.find(index);
    if (found != m_DynamicChildrenLookup.end()) return found->second.get();
    if (index < GRANDCHILD_OFFSET) return &CloneNode(index);
    const int key = (index - GRANDCHILD_OFFSET) / GRANDCHILD_INDEX;
    if (!m_DynamicChildrenLookup.contains(key)) CloneNode(key);
    found = m_DynamicChildrenLookup.find(index);
    if (found == m_DynamicChildrenLookup.end())
        throw OutOfRange(fmt::format("grandChild Node index = {}, its parent should Create first", index));
    return found->second.get();
}

void CSGUIItemIcon::SetChildActive(int index, bool active) {
    EnterSelfNodes();
    if (active || index < 0 || m_DynamicChildrenLookup.contains(index)) CSGUIWindowLua::SetChildActive(index, active);
}

Transform& CSGUIItemIcon::CloneNode(int key) {
    const Nodes none, &nodes = prefabPrototype ? prefabPrototype->m_DynamicChildNodes : none;
    size_t place = 0;
    while (place < nodes.size() && KeyOf(nodes, place) != key) ++place;
    if (place == nodes.size() || !nodes[place].target)
        throw KeyNotFound(fmt::format("neither {} nor its prototype has a node {}", name(), key));
    const Transform& original = *nodes[place].target;
    if (!m_ItemRoot) m_ItemRoot = &transform();
    Transform& copy =
        CloneUtility::CloneGameObject(original.sceneObject(), nullptr, {.parent = m_ItemRoot.get()}).transform();
    Enter(nodes[place], key, copy);
    if (m_ShouldSort) {
        m_DynamicChildList.push_back({&copy, original.siblingIndex()});
        Sort();
    }
    return copy;
}

// Sorts the nodes immediately, so that no frame shows them in the wrong order.
void CSGUIItemIcon::Sort() {
    std::stable_sort(m_DynamicChildList.begin(), m_DynamicChildList.end(),
                     [](const DynamicChild& a, const DynamicChild& b) { return a.siblingIndex < b.siblingIndex; });
    int place = 0;
    for (const DynamicChild& each : m_DynamicChildList)
        if (each.target) each.target->SetSiblingIndex(place++);
}

std::string CSGUIItemIcon::FetchFirstLevelChildren() const {
    std::string module = "local posType = {\n";
    for (size_t i = 0; i < m_DynamicChildNodes.size(); ++i) {
        const DynamicChildNodes& each = m_DynamicChildNodes[i];
        if (!each.target) continue;
        const int key = KeyOf(m_DynamicChildNodes, i);
        module += fmt::format("\t{}={},\n", each.target->name(), key);
        const std::vector<Transform*> children =
            each.extractChildren ? each.target->children() : std::vector<Transform*>();
        for (size_t child = 0; child < children.size(); ++child)
            module +=
                fmt::format("\t{}_{}={},\n", each.target->name(), children[child]->name(), GrandchildOf(key, child));
    }
    module += "}\nreturn posType";
    LogInfo("{}", module);
    WriteAtomically("LocalFile/lua/gamecore/ui/common/ItemIconPosType.lua", std::string_view(module));
    return module;
}

}  // namespace client
