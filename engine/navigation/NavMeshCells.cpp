#include "engine/navigation/NavMeshCells.h"

namespace engine {

constexpr int tileCells = NavMeshData::tileCells;

NavMeshCells::NavMeshCells(const NavMeshData& data)
    : data_(data), layersOf_(size_t(data.tilesWide) * size_t(data.tilesHigh)) {
    size_t count = 0;
    for (size_t i = 0; i < data.layers.size(); ++i) {
        const NavMeshData::Layer& layer = data.layers[i];
        layersOf_[size_t(layer.y) * size_t(data.tilesWide) + size_t(layer.x)].push_back(i);
        firstOf_.push_back(count);
        count += layer.areas.size();
    }
    partOf_.resize(count);
    std::vector<std::pair<size_t, int>> found{{0, 0}};  // the size and first number of each part
    for (int row = 0; row < data.tilesHigh * tileCells; ++row)
        for (int column = 0; column < data.tilesWide * tileCells; ++column)
            ForEachAt(column, row, [&](const Cell& start) {
                const int part = int(found.size());
                if (!partOf_[PlaceOf(start)]) found.emplace_back(Number(start, part), part);
            });
    std::stable_sort(found.begin() + 1, found.end(), [](auto& a, auto& b) { return a.first > b.first; });
    std::vector<int> numbers(found.size());  // by the first number of each part: its place by size
    for (const auto& [size, part] : found) {
        numbers[size_t(part)] = int(sizes_.size());
        sizes_.push_back(size);
    }
    for (int& part : partOf_) part = numbers[size_t(part)];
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

size_t NavMeshCells::Number(const Cell& start, int part) {
    const int climb = int(data_.settings.ClimbOver(1) / data_.settings.cellHeight) + 1;
    std::deque<Cell> edge{start};  // a list of all cells would need gigabytes for a large map
    partOf_[PlaceOf(start)] = part;
    size_t size = 0;
    for (; !edge.empty(); ++size) {
        const Cell from = edge.front();
        edge.pop_front();
        for (auto [x, y] : {std::pair(-1, 0), {1, 0}, {0, -1}, {0, 1}})
            ForEachAt(from.column + x, from.row + y, [&](const Cell& to) {
                if (partOf_[PlaceOf(to)] || std::abs(HeightOf(to) - HeightOf(from)) > climb) return;
                partOf_[PlaceOf(to)] = part;
                edge.push_back(to);
            });
    }
    return size;
}

std::optional<NavMeshCells::Ground> NavMeshCells::At(float x, float z) const {
    const float size = data_.settings.cellSize;
    const int column = int(std::floor((x - data_.origin.x) / size)), row = int(std::floor((z - data_.origin.z) / size));
    std::optional<Ground> top;
    ForEachAt(column, row, [&](const Cell& cell) {
        const NavMeshData::Layer& layer = data_.layers[cell.layer];
        const float height = layer.min.y + float(layer.heights[cell.index]) * data_.settings.cellHeight;
        if (!top || height > top->height) top = {height, partOf_[PlaceOf(cell)]};
    });
    if (top) ForEachAt(column, row, [&](const Cell& cell) { top->floors += partOf_[PlaceOf(cell)] == top->part; });
    return top;
}

void NavMeshCells::RemoveSmallParts(NavMeshData& data, float smallest) {
    const float cellArea = data.settings.cellSize * data.settings.cellSize;
    const NavMeshCells cells(data);
    size_t at = 0;
    for (NavMeshData::Layer& layer : data.layers)
        for (size_t i = 0; i < layer.areas.size(); ++i)
            if (const int part = cells.partOf_[at++]; part && float(cells.sizes_[size_t(part)]) * cellArea < smallest)
                layer.areas[i] = layer.connections[i] = 0;
    std::erase_if(data.layers, [](const NavMeshData::Layer& layer) {
        return std::all_of(layer.areas.begin(), layer.areas.end(), [](uint8_t area) { return area == 0; });
    });
}

}  // namespace engine
