// Draws the graphics below its object: over everything, in front of a camera, or in the world.
//
//     Canvas& canvas = object.AddComponent<Canvas>();                  // over everything, in screen pixels
//     canvas.SetCamera(&uiCamera);                                     // in front of that camera instead
//     canvas.SetKind(CanvasKind::Camera);
//     UIImage& image = SceneObject::Create("Icon", &canvas.transform()).AddComponent<UIImage>();
//
// The topmost canvas fills the screen and decides the kind. Nested canvases draw their graphics separately, either at
// their place in the hierarchy or with a sorting of their own. Nothing is computed again while nothing below a canvas
// changes.
#pragma once

#include "engine/ui/CanvasPicture.h"
#include "engine/ui/RectTransform.h"

namespace engine {

class Camera;

enum class CanvasKind { Overlay = 0, Camera = 1, World = 2 };
BOOST_DESCRIBE_ENUM(CanvasKind, Overlay, Camera, World)

class Canvas : public Component {
public:
    // Returns the canvas on the object or on the nearest parent that has one, or null.
    static Canvas* Above(const Transform& transform);
    // Returns the camera that shows the canvas to which the transform belongs; null for overlays.
    static Camera* CameraOf(const Transform& transform);
    // Notify the canvas above the transform: graphics were added, removed or reordered, or a mask has moved.
    static void NoteStructure(const Transform& transform);
    static void NoteClips(const Transform& transform);

    CanvasKind kind() const { return rootCanvas().kind_; }
    void SetKind(CanvasKind kind);
    // The camera that shows the canvas, and through which it receives pointer events; null for overlays.
    Camera* camera() const;
    void SetCamera(Camera* camera);
    // The distance in front of the camera, in metres. With a negative value the canvas is hidden behind it.
    float planeDistance() const { return planeDistance_; }
    void SetPlaneDistance(float distance);

    // Nested canvases use the following values only if `overrideSorting` is set.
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
    const Canvas& sorter() const;  // this canvas, or the nearest one above it whose sorting applies to it
    // `scaleFactor` is the number of screen pixels per canvas unit. A sprite whose `pixelsPerUnit` equals
    // `referencePixelsPerUnit` has one pixel per canvas unit. See CanvasScaler.
    float scaleFactor() const { return rootCanvas().scaleFactor_; }
    float referencePixelsPerUnit() const { return rootCanvas().referencePixelsPerUnit_; }
    void SetScaleFactor(float factor);
    void SetReferencePixelsPerUnit(float pixels);
    Vec2 pixelSize() const;  // size of the screen, or of the camera's image
    // Returns the canvas's distance from the camera `eye`, along the view direction. Among canvases with equal sorting,
    // the nearest one is drawn last and receives pointer events first.
    float DistanceFrom(const Camera* eye) const;

    RectTransform& rectTransform() const { return RectTransform::Of(sceneObject()); }
    // The draw data of the canvas.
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
    float inheritedAlpha_ = 1;  // alpha of the groups above this canvas
    CanvasPicture picture_;
};

}  // namespace engine
