// The icon of an item, of which bags and lists show hundreds. Its template only has the nodes that are always needed.
// Scripts may use every node of a fuller icon, its prototype; missing nodes are copied on first use:
//
//     icon:SetChildActive(7, true)              -- the lock: copied now, if this icon has none
//     icon:SetChildText(100000 + 7 * 100, "3")  -- the lock's first child
//
// Children are addressed by the numbers of the nodes, not by their index in ChildTransformArray.
#pragma once

#include "client/gui/windows/CSGUIWindowLua.h"

namespace client {

class CSGUIItemIcon : public CSGUIWindowLua {
public:
    static constexpr int GRANDCHILD_INDEX = 100, GRANDCHILD_OFFSET = 100000;

    struct DynamicChildNodes {
        Ref<Transform> target;
        // number by which scripts address the node; if below 0, they use its index in the list
        int id = -1;
        bool extractChildren = false;  // its children get numbers, too, by which scripts address them
        BOOST_DESCRIBE_CLASS(DynamicChildNodes, (), (target, id, extractChildren), (), ())
    };

    Ref<Transform> m_ItemRoot;  // parent of the copies; defaults to this object
    Ref<CSGUIItemIcon> prefabPrototype;
    std::vector<DynamicChildNodes> m_DynamicChildNodes;
    // Sorts the nodes when one is copied: the icon's own by their numbers, copies by the sibling index of the original.
    bool m_ShouldSort = false;

    Transform* GetChildTransform(int index) override;
    // Shows or hides a node. If the node to show is missing, copies it from the prototype first.
    void SetChildActive(int index, bool active) override;

    // Development tool: writes the nodes' names and numbers as a script module.
    std::string FetchFirstLevelChildren() const;

    BOOST_DESCRIBE_CLASS(CSGUIItemIcon, (CSGUIWindowLua),
                         (m_ItemRoot, prefabPrototype, m_DynamicChildNodes, m_ShouldSort, FetchFirstLevelChildren), (),
                         ())

private:
    struct DynamicChild {
        Ref<Transform> target;
        int siblingIndex;
    };
    void EnterSelfNodes();
    void Enter(const DynamicChildNodes& description, int key, Transform& node);
    void Note(int index, Transform& node);
    Transform& CloneNode(int key);
    void Sort();

    std::unordered_map<int, Ref<Transform>> m_DynamicChildrenLookup;
    std::vector<DynamicChild> m_DynamicChildList;
    bool m_HasInitSelfChildNodes = false;
};

}  // namespace client
