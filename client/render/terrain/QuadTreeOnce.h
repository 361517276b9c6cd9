// A quadtree that skips items marked as dead. Queries remove dead items and empty branches.
#pragma once

#include "client/common/QuadTree.h"

namespace client {

class IHasRectOnce : public Hearthkit::Quadtree::IHasRect {
public:
    bool IsDead = false;
};

template <class T>
class QuadTreeNodeOnce : public Hearthkit::Quadtree::QuadTreeNode<T> {
    using Base = Hearthkit::Quadtree::QuadTreeNode<T>;

public:
    using Base::Base;

    void Query(const Rect& queryArea, std::vector<T*>& results) override {
        const bool hadContent = !this->_contentList.empty();
        Take(results, &queryArea);
        bool anyLeft = false;
        for (auto& node : this->_nodes) {
            if (node->IsEmpty()) continue;
            anyLeft = true;
            if (Hearthkit::Quadtree::RectExtension::Contains(queryArea, node->rect()))
                node->SubTreeContents(results);
            else if (node->rect().Overlaps(queryArea))
                node->Query(queryArea, results);
        }
        if (!hadContent && !anyLeft) this->_nodes.clear();
    }
    void SubTreeContents(std::vector<T*>& results) override {
        for (auto& node : this->_nodes) node->SubTreeContents(results);
        Take(results, nullptr);
    }

protected:
    std::unique_ptr<Base> CreateSubNode(const Rect& rect) const override {
        return std::make_unique<QuadTreeNodeOnce>(rect);
    }

private:
    void Take(std::vector<T*>& results, const Rect* area) {
        bool anyAlive = false;
        for (T* item : this->_contentList) {
            if (item->IsDead) continue;
            anyAlive = true;
            if (!area || area->Overlaps(item->Rectangle())) results.push_back(item);
        }
        if (!anyAlive) this->_contentList.clear();
    }
};

template <class T>
class QuadTreeOnce : public Hearthkit::Quadtree::QuadTree<T> {
public:
    explicit QuadTreeOnce(const Rect& rect)
        : Hearthkit::Quadtree::QuadTree<T>(std::make_unique<QuadTreeNodeOnce<T>>(rect)) {}

    // Writes the root's corner and width, followed by the nodes.
    void WriteToFile(BinaryWriter& writer) const {
        const Rect& area = this->rect();
        for (float value : {area.x, area.y, area.width}) writer.Write<float>(value);
        this->_root->WriteToFile(writer);
    }
    void ReadFromFile(BinaryReader& reader, Hearthkit::Quadtree::IQuadTreeLoadFromFileBuilder<T>& builder) {
        for (int i = 0; i < 3; ++i) reader.Read<float>();  // skips corner and width, which the root node repeats
        this->_root->ReadFromFile(reader, builder);
    }
};

}  // namespace client
