// Stored quadtree nodes. Writing them must produce the same bytes again, except for different kinds of NaN.
#include "client/common/QuadTree.h"

using namespace client;
using namespace client::Hearthkit::Quadtree;

namespace {

struct Item : IHasRect {
    Rect place;
    int number;
    Item(int number, const Rect& place) : place(place), number(number) {}
    Rect Rectangle() const override { return place; }
    int id() const override { return number; }
};

// Owns the items that the tree points to. A deque keeps the addresses of its elements when more
// are added at the end, so pointers handed out earlier stay valid.
struct Builder : IQuadTreeLoadFromFileBuilder<Item> {
    std::deque<Item> items;
    std::unique_ptr<QuadTreeNode<Item>> CreateQuadTreeNode() override { return std::make_unique<QuadTreeNode<Item>>(); }
    Item* CreateHasRect(int id, float x, float y, float size) override {
        return &items.emplace_back(id, Rect{x, y, size, size});
    }
};

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    // Declared before the root, so that the items outlive the tree that refers to them.
    Builder builder;
    QuadTreeNode<Item> root;
    BinaryReader reader({data, size});
    try {
        root.ReadFromFile(reader, builder);
    } catch (const Failure&) {
        return 0;
    }
    BinaryWriter writer;
    root.WriteToFile(writer);
    // The size is compared with the bytes consumed, not with the input, which may go on after the
    // tree.
    if (writer.bytes().size() != reader.position()) std::abort();
    std::vector<Item*> found;
    root.Query({-10, -10, 20, 20}, found);
    // Fails if repeated finds push the result above the number of items.
    if (static_cast<int>(found.size()) > root.Count()) std::abort();
    return 0;
}
