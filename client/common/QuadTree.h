// A quadtree of items with rectangles on the ground. Each item is stored in the smallest node that contains it whole.
//
//     QuadTree<Tree> forest(Rect{0, 0, 512, 512});
//     forest.Insert(&oak);
//     forest.Query(area, found);      // appends the items that overlap the area
//
// The tree doesn't own its items. An item that touches the tree's upper or right edge counts as outside and is dropped.
// Nodes can be written to a file and read back through a builder that creates the caller's types of nodes and items. A
// node class of the caller may remove items during a query.
#pragma once

#include "client/Common.h"
#include "engine/files/BinaryReader.h"
#include "engine/files/BinaryWriter.h"
#include "engine/math/Shapes.h"

namespace client::Hearthkit::Quadtree {

class RectExtension {
public:
    // Returns whether `rect` lies completely inside `self`. If it touches the upper or right edge, it counts as
    // outside.
    static bool Contains(const Rect& self, const Rect& rect) {
        return self.Contains(rect.min()) && self.Contains(rect.max());
    }
    // Returns the rectangle that the box covers when seen from above: x stays x, z becomes y.
    static Rect CreateRectFromBounds(const Bounds& box) {
        Vec3 size = box.size();
        return {box.center.x - box.extents.x, box.center.z - box.extents.z, size.x, size.z};
    }
    static Bounds CreateBoundsFromRect(const Rect& rect, float centerY = 0, float sizeY = 0) {
        return Bounds::FromSize({rect.center().x, centerY, rect.center().y}, {rect.width, sizeY, rect.height});
    }
};

class IHasRect {
public:
    virtual ~IHasRect() = default;
    virtual Rect Rectangle() const = 0;
    virtual int id() const = 0;
};

template <class T>
class QuadTreeNode;

template <class T>
class IQuadTreeLoadFromFileBuilder {
public:
    virtual ~IQuadTreeLoadFromFileBuilder() = default;
    virtual std::unique_ptr<QuadTreeNode<T>> CreateQuadTreeNode() = 0;
    // Returns the item with this id. Its rectangle is a square: (x, y) is the lower left corner, `size` the length of
    // the sides. The builder or its owner keeps ownership.
    virtual T* CreateHasRect(int id, float x, float y, float size) = 0;
};

template <class T>
class QuadTreeNode {
    static constexpr float kLeastArea = 10;
    static constexpr int kMostLevels = 64;  // limit for nodes read from files; valid trees are less deep

public:
    QuadTreeNode() = default;
    explicit QuadTreeNode(const Rect& rect) : _rect(rect) {}
    virtual ~QuadTreeNode() = default;

    const Rect& rect() const { return _rect; }
    bool IsEmpty() const { return _rect.width == 0 || _rect.height == 0 || (_nodes.empty() && _contentList.empty()); }
    int Count() const {
        int count = static_cast<int>(_contentList.size());
        for (auto& node : _nodes) count += node->Count();
        return count;
    }
    const std::vector<T*>& contentList() const { return _contentList; }
    const std::vector<std::unique_ptr<QuadTreeNode>>& nodes() const { return _nodes; }

    // Appends all items of the subtree: child nodes first, then the node's own.
    virtual void SubTreeContents(std::vector<T*>& results) {
        for (auto& node : _nodes) node->SubTreeContents(results);
        results.insert(results.end(), _contentList.begin(), _contentList.end());
    }

    virtual void Query(const Rect& queryArea, std::vector<T*>& results) {
        for (T* item : _contentList)
            if (queryArea.Overlaps(item->Rectangle())) results.push_back(item);
        for (auto& node : _nodes) {
            if (node->IsEmpty()) continue;
            if (RectExtension::Contains(node->_rect, queryArea)) return node->Query(queryArea, results);
            if (RectExtension::Contains(queryArea, node->_rect))
                node->SubTreeContents(results);
            else if (node->_rect.Overlaps(queryArea))
                node->Query(queryArea, results);
        }
    }

    void Insert(T* item) {
        const Rect place = item->Rectangle();
        if (RectExtension::Contains(_rect, place)) InsertInside(item, place);
    }

    // Shifts the rectangles of this node and of its child nodes. The items aren't moved.
    void Move(Vec2 offset) {
        for (auto& node : _nodes) node->Move(offset);
        _rect.x += offset.x;
        _rect.y += offset.y;
    }

    void WriteToFile(BinaryWriter& writer) const {
        writer.Write<float>(_rect.x);
        writer.Write<float>(_rect.y);
        writer.Write<float>(_rect.width);
        writer.Write<int32_t>(_contentList.size());
        for (const T* item : _contentList) {
            const Rect place = item->Rectangle();
            writer.Write<int32_t>(item->id());
            writer.Write<float>(place.x);
            writer.Write<float>(place.y);
            writer.Write<float>(place.width);
        }
        writer.Write<int32_t>(_nodes.size());
        for (auto& node : _nodes) node->WriteToFile(writer);
    }

    // Replaces the node's content. Nodes are squares: their height is set to the width that was read. Throws if the
    // data is damaged.
    void ReadFromFile(BinaryReader& reader, IQuadTreeLoadFromFileBuilder<T>& builder) {
        Read(reader, builder, kMostLevels);
    }

protected:
    virtual std::unique_ptr<QuadTreeNode> CreateSubNode(const Rect& rect) const {
        return std::make_unique<QuadTreeNode>(rect);
    }

    Rect _rect;
    std::vector<T*> _contentList;
    std::vector<std::unique_ptr<QuadTreeNode>> _nodes;  // empty, or 4 nodes

private:
    void InsertInside(T* item, const Rect& place) {
        if (_nodes.empty()) CreateSubNodes();
        for (auto& node : _nodes)
            if (RectExtension::Contains(node->_rect, place)) return node->InsertInside(item, place);
        _contentList.push_back(item);
    }

    void CreateSubNodes() {
        if (!(_rect.width * _rect.height > kLeastArea)) return;
        float w = _rect.width / 2, h = _rect.height / 2;
        for (Vec2 corner : {Vec2{0, 0}, Vec2{0, h}, Vec2{w, 0}, Vec2{w, h}})
            _nodes.push_back(CreateSubNode({_rect.x + corner.x, _rect.y + corner.y, w, h}));
    }

    void Read(BinaryReader& reader, IQuadTreeLoadFromFileBuilder<T>& builder, int levelsLeft) {
        if (levelsLeft == 0) throw FormatError(fmt::format("{}: squares nested too deeply", reader.name()));
        _rect.x = reader.Read<float>();
        _rect.y = reader.Read<float>();
        _rect.width = _rect.height = reader.Read<float>();
        _contentList.clear();
        for (int32_t i = reader.Read<int32_t>(); i > 0; --i) {  // some files store -1 for an empty list
            int id = reader.Read<int32_t>();
            float x = reader.Read<float>(), y = reader.Read<float>(), size = reader.Read<float>();
            _contentList.push_back(builder.CreateHasRect(id, x, y, size));
        }
        _nodes.clear();
        for (int32_t i = reader.Read<int32_t>(); i > 0; --i) {
            _nodes.push_back(builder.CreateQuadTreeNode());
            _nodes.back()->Read(reader, builder, levelsLeft - 1);
        }
    }
};

template <class T>
class QuadTree {
public:
    explicit QuadTree(const Rect& rect) : QuadTree(std::make_unique<QuadTreeNode<T>>(rect)) {}
    // For trees with nodes of a derived class: the given root creates its child nodes itself.
    explicit QuadTree(std::unique_ptr<QuadTreeNode<T>> root) : _root(std::move(root)) {}
    virtual ~QuadTree() = default;

    void Insert(T* item) { _root->Insert(item); }
    void Query(const Rect& area, std::vector<T*>& results) { _root->Query(area, results); }
    int Count() const { return _root->Count(); }
    void Move(Vec2 offset) { _root->Move(offset); }
    const Rect& rect() const { return _root->rect(); }
    QuadTreeNode<T>& root() { return *_root; }

protected:
    std::unique_ptr<QuadTreeNode<T>> _root;
};

}  // namespace client::Hearthkit::Quadtree
