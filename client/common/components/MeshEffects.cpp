#include "client/common/components/MeshEffects.h"

#include "engine/core/SceneObject.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/events/EventSystem.h"
#include "engine/ui/text/TextMeshGraphic.h"

namespace client {
namespace {

// vertex order: lower left, upper left, upper right, upper right, lower right, lower left
constexpr size_t quadStream = 6;

Color32 Mix(const Color32& a, const Color32& b, float t) {
    Color32 mixed;
    for (size_t i = 0; i < 4; ++i) mixed[i] = uint8_t(float(a[i]) + (float(b[i]) - float(a[i])) * Clamp01(t));
    return mixed;
}

// Multiplies two colours. Because of truncation, 255 times 255 gives 254.
Color32 Times(const Color32& a, const Color32& b) {
    Color32 product;
    for (size_t i = 0; i < 4; ++i) product[i] = uint8_t(a[i] * b[i] >> 8);
    return product;
}

struct Extent {
    Vec2 low{std::numeric_limits<float>::max(), std::numeric_limits<float>::max()};
    Vec2 high{std::numeric_limits<float>::lowest(), std::numeric_limits<float>::lowest()};

    explicit Extent(const std::vector<Vec3>& positions) {
        for (const Vec3& position : positions) {
            low = Min(low, position.xy());
            high = Max(high, position.xy());
        }
    }
    // The relative position in the rectangle: 0 at the lower left, 1 at the upper right. 0 along an axis without
    // extent.
    Vec2 Share(const Vec3& position) const {
        const Vec2 size = high - low, place = position.xy() - low;
        return {size.x > 0 ? place.x / size.x : 0, size.y > 0 ? place.y / size.y : 0};
    }
};

// The vertices of each letter start at the upper left, but those of a text mesh at the lower left.
bool StartsBelow(const MeshEffect& effect) {
    return effect.GetComponent<TextMeshGraphic>() != nullptr;
}

template <class Change>
void ForEachVertex(VertexHelper& mesh, Change change) {
    for (int i = 0; i < mesh.vertexCount(); ++i) {
        UIVertex vertex = mesh.Vertex(i);
        change(vertex, i);
        mesh.SetVertex(i, vertex);
    }
}

// Changes the vertices only if the mesh consists of a single quad.
template <class Change>
void ChangeQuad(VertexHelper& mesh, Change change) {
    static std::vector<UIVertex> stream;  // static to avoid allocations; meshes are built one at a time
    stream.clear();
    mesh.GetTriangleStream(stream);
    if (stream.size() != quadStream) return;
    change(stream);
    mesh.Clear();
    mesh.AddTriangleStream(stream);
}

}  // namespace

void GradientMeshEffect::ModifyMesh(VertexHelper& mesh) {
    if (!activeAndEnabled() || (!isHorizontal && !isVertical) || mesh.vertexCount() == 0) return;
    const Extent extent(mesh.positions());
    ForEachVertex(mesh, [&](UIVertex& vertex, int) {
        const Vec2 share = extent.Share(vertex.position);
        const Color32 across = isHorizontal ? Mix(leftColor, rightColor, share.x) : vertex.color;
        const Color32 up = isVertical ? Mix(bottomColor, topColor, share.y) : vertex.color;
        vertex.color = Mix(across, up, HtoV);
    });
}

void GradientRamp::ModifyMesh(VertexHelper& mesh) {
    if (!activeAndEnabled() || mesh.vertexCount() == 0) return;
    const Extent extent(mesh.positions());
    ForEachVertex(mesh, [&](UIVertex& vertex, int) {
        const Vec2 share = extent.Share(vertex.position);
        vertex.color = Color{(m_Horizontal ? share.x : share.y) + m_RampU, m_RampV, 0, 1}.bytes();
    });
}

void Gradient_Text::ModifyMesh(VertexHelper& mesh) {
    if (mesh.vertexCount() == 0) return;
    const Extent extent(mesh.positions());
    // Upper left, upper right, lower right, lower left.
    static constexpr std::array<Vec2, 4> corners{{{0, 1}, {1, 1}, {1, 0}, {0, 0}}};
    const int shift = StartsBelow(*this) ? 3 : 0;
    ForEachVertex(mesh, [&](UIVertex& vertex, int i) {
        const Vec2 place = m_PerQuad ? corners[size_t((i + shift) % 4)] : extent.Share(vertex.position);
        const Color a = m_HorizontalGradient.Evaluate(place.x), b = m_VerticalGradient.Evaluate(place.y);
        vertex.color = Color{a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}.bytes();
    });
}

Color32 TextVerticalGradientThreeColor::Tinted(const Color& color, const Color32& own) const {
    return MultiplyTextColor ? Times(color.bytes(), own) : color.bytes();
}

void TextVerticalGradientThreeColor::ModifyMesh(VertexHelper& mesh) {
    if (!activeAndEnabled()) return;
    std::vector<UIVertex> letters, halves;
    mesh.GetTriangleStream(letters);
    auto middle = [&](const UIVertex& top, const UIVertex& bottom) {
        UIVertex vertex = top;
        vertex.position = (top.position + bottom.position) * 0.5f;
        vertex.normal = (top.normal + bottom.normal) * 0.5f;
        vertex.tangent = (top.tangent + bottom.tangent) * 0.5f;
        for (size_t i = 0; i < vertex.uv.size(); ++i) vertex.uv[i] = (top.uv[i] + bottom.uv[i]) * 0.5f;
        vertex.color = Tinted(colorCenter, Mix(top.color, bottom.color, 0.5f));
        return vertex;
    };
    for (size_t i = StartsBelow(*this) ? 1 : 0; i + 4 < letters.size(); i += quadStream) {
        UIVertex tl = letters[i], tr = letters[i + 1], br = letters[i + 3], bl = letters[i + 4];
        const UIVertex cl = middle(tl, bl), cr = middle(tr, br);
        for (UIVertex* top : {&tl, &tr}) top->color = Tinted(colorTop, top->color);
        for (UIVertex* bottom : {&bl, &br}) bottom->color = Tinted(colorBottom, bottom->color);
        halves.insert(halves.end(), {tl, tr, cr, cr, cl, tl, cl, cr, br, br, bl, cl});
    }
    mesh.Clear();
    mesh.AddTriangleStream(halves);
}

void MeshScaleOffset::ModifyMesh(VertexHelper& mesh) {
    if (!activeAndEnabled()) return;
    ChangeQuad(mesh, [&](std::vector<UIVertex>& quad) {
        static constexpr std::array<Vec2, quadStream> outwards{{{-1, -1}, {-1, 1}, {1, 1}, {1, 1}, {1, -1}, {-1, -1}}};
        for (size_t i = 0; i < quadStream; ++i) {
            quad[i].position.x += outwards[i].x * m_ScaleOffset.x;
            quad[i].position.y += outwards[i].y * m_ScaleOffset.y;
        }
    });
}

void SpriteFlip::ModifyMesh(VertexHelper& mesh) {
    if (!activeAndEnabled() || !verticalFilp) return;
    ChangeQuad(mesh, [&](std::vector<UIVertex>& quad) {
        auto y = [&](size_t i) -> float& { return quad[i].position.y; };
        const float left = y(0), leftTop = y(1), right = y(4), rightTop = y(3);
        y(0) = y(5) = LerpUnclamped(left, leftTop, 1 - bottomLeft);
        y(1) = LerpUnclamped(left, leftTop, topLeft);
        y(2) = y(3) = LerpUnclamped(right, rightTop, topRight);
        y(4) = LerpUnclamped(right, rightTop, 1 - bottomRight);
    });
}

void PolygonImage::ModifyMesh(VertexHelper& mesh) {
    if (!image) image = GetComponent<UIImage>();
    if (!rectTransform) rectTransform = GetComponent<RectTransform>();
    Sprite* sprite = image ? image->activeSprite() : nullptr;
    if (!activeAndEnabled() || !sprite || !rectTransform || image->imageType() != ImageType::Simple ||
        mesh.vertexCount() != 4)
        return;
    if (sprite->triangles().size() == quadStream) return;  // the sprite is a plain rectangle already
    const Rect place = rectTransform->rect();
    const Bounds bounds = sprite->bounds();
    const Color32 color = image->color().bytes();
    mesh.Clear();
    for (size_t i = 0; i < sprite->vertices().size(); ++i) {
        const Vec2 share = (sprite->vertices()[i] - bounds.center.xy()) / bounds.size().xy() + Vec2{0.5f, 0.5f};
        UIVertex vertex;
        vertex.position = {place.x + Clamp01(share.x) * place.width, place.y + Clamp01(share.y) * place.height, 0};
        vertex.color = color;
        vertex.uv[0] = sprite->uvs()[i];
        mesh.AddVertex(vertex);
    }
    const std::vector<uint16_t>& triangles = sprite->triangles();
    for (size_t i = 0; i + 2 < triangles.size(); i += 3)
        mesh.AddTriangle(triangles[i], triangles[i + 1], triangles[i + 2]);
}

void UIRenderOrder::Start() {
    if (isUI) {
        // On a canvas of its own, the element needs its own raycaster to go on receiving pointer events.
        const Canvas* above = Canvas::Above(transform());
        if (above && above->GetComponent<GraphicRaycaster>()) sceneObject().GetOrAddComponent<GraphicRaycaster>();
        Canvas& canvas = sceneObject().GetOrAddComponent<Canvas>();
        canvas.SetOverrideSorting(true);
        canvas.SetSortingOrder(sortingOrder);
        canvas.SetSortingLayerName(sortingLayerName);
        return;
    }
    for (Renderer* renderer : sceneObject().GetComponentsInChildren<Renderer>()) {
        renderer->SetSortingLayerName(sortingLayerName);
        renderer->SetSortingOrder(sortingOrder);
    }
}

}  // namespace client
