// The icon of a thing, as bags and lists show hundreds of them. Its template has only the nodes that it always needs;
// scripts may use every node of a fuller icon, its prototype, and it copies what it lacks when it is asked for:
//
//     icon:SetChildActive(7, true)              -- the lock: copied now, if this icon has none
//     icon:SetChildText(100000 + 7 * 100, "3")  -- the lock's first child
//
// Children go by the numbers of the nodes, not by ChildTransformArray.
#pragma once

#include "client/gui/windows/CSGUIWindowLua.h"

namespace client {

class CSGUIItemIcon : public CSGUIWindowLua {
public:
    static constexpr int GRANDCHILD_INDEX = 100, GRANDCHILD_OFFSET = 100000;

    struct DynamicChildNodes {
        Ref<Transform> target;
        int id = -1;                   // below 0: its place in the list
        bool extractChildren = false;  // its children have numbers, too
        BOOST_DESCRIBE_CLASS(DynamicChildNodes, (), (target, id, extractChildren), (), ())
    };

    Ref<Transform> m_ItemRoot;  // where copies go; itself if not said otherwise
    Ref<CSGUIItemIcon> prefabPrototype;
    std::vector<DynamicChildNodes> m_DynamicChildNodes;
    bool m_ShouldSort = false;  // nodes lie in the prototype's order

    Transform* GetChildTransform(int index) override;
    // What isn't there isn't copied to be hidden.
    void SetChildActive(int index, bool active) override;

    // For developers: the numbers by name, as a script module.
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
