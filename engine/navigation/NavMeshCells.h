// Finds the cells of a stored navigation mesh by their position, and the connected parts that they form: a path leads
// from any cell of a part to any other cell of it, but never to another part. Part 1 is the largest.
#pragma once

#include "engine/navigation/NavMeshData.h"

namespace engine {

class NavMeshCells {
public:
    struct Ground {
        float height;
        int part;
        int floors = 0;  // number of surfaces of this part that lie above each other here
    };

    explicit NavMeshCells(const NavMeshData& data);
    // Returns the topmost walkable surface at this place.
    std::optional<Ground> At(float x, float z) const;

    // Removes all parts that are smaller than this, in square metres.
    static void RemoveSmallParts(NavMeshData& data, float smallest);

private:
    struct Cell {
        int column, row;
        size_t layer, index;
    };
    // Visits the walkable cells at this place, one for each level.
    template <class Visit>
    void ForEachAt(int column, int row, Visit visit) const;
    // Gives this number to the cells of the part that contains `start`, and returns how many they are.
    size_t Number(const Cell& start, int part);
    size_t PlaceOf(const Cell& cell) const { return firstOf_[cell.layer] + cell.index; }
    int HeightOf(const Cell& cell) const {
        return data_.layers[cell.layer].lowest + data_.layers[cell.layer].heights[cell.index];
    }

    const NavMeshData& data_;
    std::vector<std::vector<size_t>> layersOf_;  // for each tile, the indices of its layers
    // The number of the connected part to which each cell belongs, layer by layer; 0 if nobody can walk there. A single
    // list, since many small ones would leave gaps in the memory that other wide maps can't use.
    std::vector<int> partOf_;
    std::vector<size_t> firstOf_;  // for each layer, where its cells begin in `partOf_`
    std::vector<size_t> sizes_;    // by the number of a part: how many cells it has; 0 for the number 0
};

}  // namespace engine
