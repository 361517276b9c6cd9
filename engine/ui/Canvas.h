// Where graphics are drawn together: over everything, before a camera, or in the world.
//
//     Canvas& canvas = object.AddComponent<Canvas>();                  // over everything, in screen pixels
//     canvas.SetCamera(&uiCamera);                                     // before that camera instead
//     canvas.SetKind(CanvasKind::Camera);
//     UIImage& image = SceneObject::Create("Icon", &canvas.transform()).AddComponent<UIImage>();
//
// The topmost canvas fills the screen and decides the kind. Canvases below it draw their part on their own, in place,
// or by an order of their own. Nothing is worked out anew while nothing below changes.
#pragma once

#include "engine/ui/CanvasPicture.h"
#include "engine/ui/RectTransform.h"

namespace engine {

class Camera;

enum class CanvasKind { Overlay = 0, Camera = 1, World = 2 };
BOOST_DESCRIBE_ENUM(CanvasKind, Overlay, Camera, World)

class Canvas : public Component {
public:
    static Canvas* Above(const Transform& transform);  // or on it
    // Through which the player sees what lies there; none over everything.
    static Camera* CameraOf(const Transform& transform);
    // The canvas above has to look who is there, or where its masks are.
    static void NoteStructure(const Transform& transform);
    static void NoteClips(const Transform& transform);

    CanvasKind kind() const { return rootCanvas().kind_; }
    void SetKind(CanvasKind kind);
    // Through which it is seen and touched; none over everything.
    Camera* camera() const;
    void SetCamera(Camera* camera);
    // Before its camera; a negative one hides it behind.
    float planeDistance() const { return planeDistance_; }
    void SetPlaneDistance(float distance);

    // Below another canvas these count only with its own sorting.
    bool overrideSorting() const { return overrideSorting_; }
    int sortingOrder() const { return sortingOrder_; }
    int sortingLayerId() const { return sortingLayer_; }
    std::string sortingLayerName() const;
    void SetOverrideSorting(bool own);
    void SetSortingOrder(int order) { sortingOrder_ = order; }
    void SetSortingLayerId(int id) { sortingLayer_ = id; }
    void SetSortingLayerName(std::string_view name);

    bool isRootCanvas() const { return &rootCanvas() == this; }
    Canvas& rootCanvas() const;
    const Canvas& sorter() const;  // itself, or the nearest above whose order counts for it
    // Screen pixels for one unit, and sprite pixels for one unit. See CanvasScaler.
    float scaleFactor() const { return rootCanvas().scaleFactor_; }
    float referencePixelsPerUnit() const { return rootCanvas().referencePixelsPerUnit_; }
    void SetScaleFactor(float factor);
    void SetReferencePixelsPerUnit(float pixels);
    Vec2 pixelSize() const;  // of the screen or the camera's picture
    // How far ahead it lies; among canvases that sort alike the nearest is drawn last and touched first.
    float DistanceFrom(const Camera* eye) const;

    RectTransform& rectTransform() const { return RectTransform::Of(sceneObject()); }
    // What it draws.
    const CanvasPicture& picture() const { return picture_; }

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(Canvas, (Component), (), (),
                         (kind_, camera_, planeDistance_, overrideSorting_, sortingOrder_, sortingLayer_, scaleFactor_,
                          referencePixelsPerUnit_))

private:
    friend class CanvasPicture;
    friend class Graphic;
    friend class Interface;
    void FitScreen();

    CanvasKind kind_ = CanvasKind::Overlay;
    Ref<Camera> camera_;
    float planeDistance_ = 100, scaleFactor_ = 1, referencePixelsPerUnit_ = 100;
    int sortingOrder_ = 0, sortingLayer_ = 0;
    bool overrideSorting_ = false;
    float inheritedAlpha_ = 1;  // from the groups above, as the canvas above found them
    CanvasPicture picture_;
};

}  // namespace engine
