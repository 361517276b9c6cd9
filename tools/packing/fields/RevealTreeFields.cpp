// Computes a quadtree of the scenery that appears around the player, and lists its renderers.
#include "client/common/QuadTree.h"
#include "tools/packing/fields/ComputedFields.h"

namespace packing {

using namespace engine;
namespace json = boost::json;

namespace {

struct Footprint : client::Hearthkit::Quadtree::IHasRect {
    Footprint(int number, const Rect& rect) : number(number), rect(rect) {}
    int number;
    Rect rect;
    int id() const override { return number; }
    Rect Rectangle() const override { return rect; }
};

// Returns a square with the same corner that contains the rectangle, since the file stores only one length for both
// sides.
Rect Square(const Rect& place) {
    const float side = std::max(place.width, place.height);
    return {place.x, place.y, side, side};
}

}  // namespace

void ComputeRevealTree(SourceTree& tree, SourceObject& object, SourceComponent& component) {
    using namespace client::Hearthkit::Quadtree;
    if (component.Find("m_TargetRenderers") || component.Find("m_QuadTreeData")) return;
    json::array renderers;
    std::vector<std::unique_ptr<Footprint>> footprints;
    for (SourceObject* top : tree.ResolveList(object, component, "m_TargetRoots")) {
        if (!top) continue;
        top->ForEach([&](SourceObject& each) {
            int number = 0;
            for (SourceComponent& renderer : each.components) {
                if (!each.active || !renderer.Is("Renderer")) continue;
                const Rect place = RectExtension::CreateRectFromBounds(tree.BoundsOf(each, renderer));
                footprints.push_back(std::make_unique<Footprint>(int(footprints.size()), place));
                renderers.push_back(tree.ReferenceTo(object, each, number++));
            }
            return each.active;
        });
    }
    if (footprints.empty()) return;
    const Vec2 size = component.Get<Vec2>("m_TreeSize", {500, 500});
    const Rect map = Square({0, 0, size.x, size.y});
    QuadTree<Footprint> quadTree(map);
    for (auto& each : footprints) {
        quadTree.Insert(each.get());  // renderers outside of the map aren't inserted, so they are always visible
        each->rect = Square(each->rect);
    }
    BinaryWriter file;
    for (float value : {0.0f, 0.0f, map.width}) file.Write<float>(value);
    quadTree.root().WriteToFile(file);

    const std::string name = fmt::format("{}_QuadTreeOnceBuilderData{}", tree.name(),
                                         tree.extraAssets.empty() ? "" : std::to_string(tree.extraAssets.size()));
    tree.extraAssets.push_back({name, "text", fmt::format("RuntimeData/{}.bytes", name), file.Take(), {}});
    component.Set("m_TargetRenderers", std::move(renderers));
    component.Set("m_QuadTreeData", json::string("@" + name));
}

}  // namespace packing
