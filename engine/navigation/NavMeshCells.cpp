#include "engine/navigation/NavMeshCells.h"

namespace engine {

constexpr int tileCells = NavMeshData::tileCells;

NavMeshCells::NavMeshCells(const NavMeshData& data)
    : data_(data), layersOf_(size_t(data.tilesWide) * size_t(data.tilesHigh)) {
    for (size_t i = 0; i < data.layers.size(); ++i) {
        const NavMeshData::Layer& layer = data.layers[i];
        layersOf_[size_t(layer.y) * size_t(data.tilesWide) + size_t(layer.x)].push_back(i);
        partOf_.emplace_back(layer.areas.size());
    }
    for (int row = 0; row < data.tilesHigh * tileCells; ++row)
        for (int column = 0; column < data.tilesWide * tileCells; ++column)
            ForEachAt(column, row, [&](const Cell& start) {
                if (!partOf_[start.layer][start.index]) parts_.push_back(PartFrom(start));
            });
    std::stable_sort(parts_.begin(), parts_.end(), [](auto& a, auto& b) { return a.size() > b.size(); });
    for (size_t part = 0; part < parts_.size(); ++part)
        for (const Cell& cell : parts_[part]) partOf_[cell.layer][cell.index] = int(part) + 1;
}

template <class Visit>
void NavMeshCells::ForEachAt(int column, int row, Visit visit) const {
    if (column < 0 || row < 0 || column >= data_.tilesWide * tileCells || row >= data_.tilesHigh * tileCells) return;
    for (size_t i : layersOf_[size_t(row / tileCells) * size_t(data_.tilesWide) + size_t(column / tileCells)]) {
        const NavMeshData::Layer& layer = data_.layers[i];
        const int x = column % tileCells, y = row % tileCells;
        if (x >= layer.width || y >= layer.height) continue;
        const size_t index = size_t(y) * layer.width + size_t(x);
        if (layer.areas[index]) visit(Cell{column, row, i, index});
    }
}

std::vector<NavMeshCells::Cell> NavMeshCells::PartFrom(const Cell& start) {
    const int climb = int(data_.settings.ClimbOver(1) / data_.settings.cellHeight) + 1;
    std::vector<Cell> part{start};
    partOf_[start.layer][start.index] = -1;
    for (size_t i = 0; i < part.size(); ++i) {
        const Cell from = part[i];
        for (auto [x, y] : {std::pair(-1, 0), {1, 0}, {0, -1}, {0, 1}})
            ForEachAt(from.column + x, from.row + y, [&](const Cell& to) {
                if (partOf_[to.layer][to.index] || std::abs(HeightOf(to) - HeightOf(from)) > climb) return;
                partOf_[to.layer][to.index] = -1;
                part.push_back(to);
            });
    }
    return part;
}

std::optional<NavMeshCells::Ground> NavMeshCells::At(float x, float z) const {
    const float size = data_.settings.cellSize;
    std::optional<Ground> top;
    ForEachAt(int(std::floor((x - data_.origin.x) / size)), int(std::floor((z - data_.origin.z) / size)),
              [&](const Cell& cell) {
                  const NavMeshData::Layer& layer = data_.layers[cell.layer];
                  const float height = layer.min.y + float(layer.heights[cell.index]) * data_.settings.cellHeight;
                  if (!top || height > top->height) top = {height, partOf_[cell.layer][cell.index]};
              });
    return top;
}

void NavMeshCells::RemoveSmallParts(NavMeshData& data, float smallest) {
    const float cellArea = data.settings.cellSize * data.settings.cellSize;
    for (const std::vector<Cell>& part : NavMeshCells(data).parts_)
        if (float(part.size()) * cellArea < smallest)
            for (const Cell& cell : part)
                data.layers[cell.layer].areas[cell.index] = data.layers[cell.layer].connections[cell.index] = 0;
    std::erase_if(data.layers, [](const NavMeshData::Layer& layer) {
        return std::all_of(layer.areas.begin(), layer.areas.end(), [](uint8_t area) { return area == 0; });
    });
}

}  // namespace engine
