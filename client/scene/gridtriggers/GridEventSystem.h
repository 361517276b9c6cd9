// Notifies the LocalTriggers below its object when a TriggerContact, such as a creature, is near them. Each frame it
// processes one contact, and only tests the triggers in the same grid cell.
//
//     meadow.TriggerContacts.emplace_back(&rabbit);
#pragma once

#include "client/scene/gridtriggers/LocalTrigger.h"

namespace client {

class GridEventSystem : public Component {
public:
    int GridWidth = 10, GridHeight = 10;  // number of cells
    int CellSize = 2;                     // metres
    bool EnableTouching = false;          // false: triggers aren't notified of new contacts
    std::vector<Ref<TriggerContact>> TriggerContacts;

    int GetIndex(const Vec3& position) const;
    void Register(LocalTrigger& trigger);
    void LeaveLast(TriggerContact& contact);
    void Clear();  // resets all triggers, as if every contact had left them

    void Awake() override;
    void Update() override;
    void OnDestroy() override { GridDictionary.clear(); }
    BOOST_DESCRIBE_CLASS(GridEventSystem, (Component), (GridWidth, GridHeight, CellSize, EnableTouching, Clear), (), ())

private:
    using ILocalTriggerList = std::vector<Ref<LocalTrigger>>;
    TriggerContact* NextContact();

    std::unordered_map<int, ILocalTriggerList> GridDictionary;
    size_t TriggerContactInterator = 0;
};

// The same system under the name that the fields of GrassPusher and of existing content use.
class GridWorld : public GridEventSystem {
public:
    BOOST_DESCRIBE_CLASS(GridWorld, (GridEventSystem), (), (), ())
};

}  // namespace client
