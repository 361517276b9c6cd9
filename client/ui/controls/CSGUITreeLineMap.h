// The lines of a tree that a template lays out by hand: each node is a child of the one before it, straight beside,
// above or below. Lines are drawn from the leaves up; a chain of them can be marked, and points of light run to the
// root. Lines lead only to objects whose name begins with "node" and whose `level` isn't 1.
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
    Ref<Transform> parentLine;  // once it is drawn
    int level = 0;              // 1: no line leads on
    int id = 0;                 // of a leaf: its place in the list
    CSGUITreeNode* Above() const;
    BOOST_DESCRIBE_CLASS(CSGUITreeNode, (Component), (parentLine, level, id), (), ())
};

class CSGUITreeLineMap : public Component {
public:
    Ref<SceneObject> linePrefab;
    Ref<CSGUITreeNode> root;
    int lineWidth = 10;
    int maxLevel = 2;    // most steps that are marked
    int maxDegree = 1;   // most children of a node
    int stepLength = 1;  // levels in a step
    float duration = 1;  // of a light's way over one line
    Strong<Sprite> normalSprite, hlSprite;
    Ref<SceneObject> pointPrefab;
    Ref<Transform> pointRoot;
    int pointMaxCount = 1;
    float pointMoveSpeed = 1;                   // for the scripts
    std::vector<Ref<CSGUITreeNode>> tailNodes;  // the leaves
    std::vector<Ref<SceneObject>> allLines, allLightPoints;
    int temp = 0;  // for the scripts

    void DrawAllLine();
    void ResetAllLine(bool isNative);
    void SetLineHL(SceneObject* nodeObj, int step, bool isNative);
    void SetMaxLevel(int level) { maxLevel = level < 3 ? 2 : level; }
    void SetDegree(int degree) { maxDegree = std::max(degree, 1); }
    std::vector<Ref<SceneObject>> GetTailNodes() const;
    // The last one there is, if the tree ends before.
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

// On a line that wants to know between whom it lies.
class CSGUITreeLine : public Component {
public:
    Ref<Transform> parent, child;
    void Start() override;
    BOOST_DESCRIBE_CLASS(CSGUITreeLine, (Component), (parent, child), (), ())
};

}  // namespace client
