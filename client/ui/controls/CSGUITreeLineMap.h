// Draws the lines of a tree, such as a talent tree. The template lays out the nodes: each is a child of its
// predecessor, and stands straight beside, above or below it. Lines are drawn from the leaves to the root; a chain of
// lines can be highlighted, and points of light can run towards the root. Only objects whose name begins with "node"
// and whose `level` isn't 1 get a line to their parent. The lines from a node to its successors are drawn over the node's
// own image, but behind its child objects, so icons should be children.
//
//     map.DrawAllLine();
//     map.SetLineHL(&leaf, 2, false);        // two steps up
//     map.CreateAllLightPoints();
//     map.StartPointAnim(0, 1, 0);           // the first point, from the second leaf
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/ui/Sprite.h"

namespace client {

class CSGUITreeNode : public Component {
public:
    Ref<Transform> parentLine;  // line to the parent node, once it is drawn
    int level = 0;              // level in the tree; nodes of level 1 have no line to a parent node
    int id = 0;                 // for a leaf: its index in tailNodes
    CSGUITreeNode* Above() const;
    BOOST_DESCRIBE_CLASS(CSGUITreeNode, (Component), (parentLine, level, id), (), ())
};

class CSGUITreeLineMap : public Component {
public:
    Ref<SceneObject> linePrefab;
    Ref<CSGUITreeNode> root;
    int lineWidth = 10;
    int maxLevel = 2;    // highest `step` that SetLineHL accepts
    int maxDegree = 1;   // highest number of children per node
    int stepLength = 1;  // number of lines that SetLineHL highlights per step
    float duration = 1;  // seconds a point of light takes for one line
    Strong<Sprite> normalSprite, hlSprite;
    Ref<SceneObject> pointPrefab;
    Ref<Transform> pointRoot;
    int pointMaxCount = 1;
    float pointMoveSpeed = 1;                   // unused here; for the scripts
    std::vector<Ref<CSGUITreeNode>> tailNodes;  // the leaves
    std::vector<Ref<SceneObject>> allLines, allLightPoints;
    int temp = 0;  // unused here; for the scripts

    void DrawAllLine();
    void ResetAllLine(bool isNative);
    void SetLineHL(SceneObject* nodeObj, int step, bool isNative);
    void SetMaxLevel(int level) { maxLevel = level < 3 ? 2 : level; }
    void SetDegree(int degree) { maxDegree = std::max(degree, 1); }
    std::vector<Ref<SceneObject>> GetTailNodes() const;
    // Returns the node `level` levels up, or the root if the tree ends earlier.
    static CSGUITreeNode* GetParentNodeByLevel(CSGUITreeNode* node, int level);

    void CreateAllLightPoints();
    void HideAllLightPoints();
    void RemoveAllLightPoints() { allLightPoints.clear(); }
    void StartPointAnim(int pointIndex, int rootIndex, int step);

    void Start() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(CSGUITreeLineMap, (Component),
                         (linePrefab, root, lineWidth, maxLevel, maxDegree, stepLength, duration, normalSprite,
                          hlSprite, pointPrefab, pointRoot, pointMaxCount, pointMoveSpeed, tailNodes, allLines,
                          allLightPoints, temp, DrawAllLine, ResetAllLine, SetLineHL, SetMaxLevel, SetDegree,
                          GetTailNodes, CreateAllLightPoints, HideAllLightPoints, RemoveAllLightPoints, StartPointAnim),
                         (), ())

private:
    void DrawOneLine(CSGUITreeNode* node);
    std::string CheckLineName(int level, const Transform& t) const;
    SceneObject& Point(int index) const;
    void SetStartPoint(int pointIndex, int rootIndex, int step);
    void DOAnim(int pointIndex);
};

// Component of the object that draws a line. Finds out which two nodes the line connects.
class CSGUITreeLine : public Component {
public:
    Ref<Transform> parent, child;
    void Start() override;
    BOOST_DESCRIBE_CLASS(CSGUITreeLine, (Component), (parent, child), (), ())
};

}  // namespace client
