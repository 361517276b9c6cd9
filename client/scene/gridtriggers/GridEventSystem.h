// Tells the LocalTriggers below it who is near. It looks after one contact a frame, and only asks the triggers of the
// square which that contact stands in.
//
//     meadow.TriggerContacts.emplace_back(&rabbit);
#pragma once

#include "client/scene/gridtriggers/LocalTrigger.h"

namespace client {

class GridEventSystem : public Component {
public:
    int GridWidth = 10, GridHeight = 10;  // in squares
    int CellSize = 2;                     // in metres
    bool EnableTouching = false;          // else only the squares are kept
    std::vector<Ref<TriggerContact>> TriggerContacts;

    int GetIndex(const Vec3& position) const;
    void Register(LocalTrigger& trigger);
    void LeaveLast(TriggerContact& contact);
    void Clear();  // everybody has left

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

// The one that grass asks for.
class GridWorld : public GridEventSystem {
public:
    BOOST_DESCRIBE_CLASS(GridWorld, (GridEventSystem), (), (), ())
};

}  // namespace client
