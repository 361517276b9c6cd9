// Finds links and pictures in the text's mesh, and underlines the links.
#include "client/ui/text/LinkImageHandlers.h"
#include "client/ui/text/LinkImageText.h"

namespace client {

void LinkImageText::OnPopulateMesh(VertexHelper& mesh) {
    if (EnableUnline && !m_HrefInfos.empty()) TakeDash();  // first, since it may rebuild the font's texture
    Text::OnPopulateMesh(mesh);
    if (m_HrefInfos.empty() && imagePlaces_.empty()) return;
    PlaceParts(mesh);
    if (EnableUnline && hasDash_) AddUnderlines(mesh);
}

static void ForgetPlace(LinkImageText::HrefInfo& link) {
    link.startIndex = link.endIndex = -1;
    link.boxes.clear();
    link.boxStarts.clear();
}

// Extends the link's box by its next letter, given by four vertices. A link has one box per line.
static void AddLetter(LinkImageText::HrefInfo& link, int quad, const Vec3* corners, bool isOnNewLine) {
    if (link.startIndex < 0) link.startIndex = quad * 4;
    link.endIndex = quad * 4 + 3;
    if (link.isPlain) return;
    if (link.boxes.empty() || isOnNewLine) {
        link.boxes.push_back({corners->x, corners->y, 0, 0});
        link.boxStarts.push_back(quad * 4);
    }
    Vec2 low = link.boxes.back().min(), high = link.boxes.back().max();
    for (int i = 0; i < 4; ++i) {
        low = Min(low, corners[i].xy());
        high = Max(high, corners[i].xy());
    }
    link.boxes.back() = Rect::MinMax(low.x, low.y, high.x, high.y);
}

// Colours a link with its gradient, which starts anew in each line, as it does in the underline.
static void Colour(const LinkImageText::HrefInfo& link, const VertexHelper::Quads& mesh) {
    if (!link.gradient) return;
    for (size_t line = 0; line < link.boxes.size(); ++line) {
        const Rect& box = link.boxes[line];
        const int end = line + 1 < link.boxes.size() ? link.boxStarts[line + 1] : link.endIndex + 1;
        for (int i = link.boxStarts[line]; i < end && box.width > 0; ++i)
            mesh.colors[i] = link.gradient->Evaluate((mesh.positions[i].x - box.x) / box.width).bytes();
    }
}

// Finds the vertices of links and pictures. Characters, links and pictures are all in text order, so one pass over the
// characters finds everything.
void LinkImageText::PlaceParts(VertexHelper& mesh) {
    const TextLayout& layout = drawnLayout();
    const int quads = mesh.vertexCount() / 4, letters = quads - int(layout.extras().size());
    const VertexHelper::Quads corners = mesh.ResizeQuads(quads);
    for (HrefInfo& each : m_HrefInfos) ForgetPlace(each);
    auto link = m_HrefInfos.begin();
    size_t image = 0;
    uint32_t line = 0;
    int quad = 0;
    for (const TextCharacter& character : layout.characters) {
        if (!character.isDrawn()) continue;
        if (quad >= letters) break;
        Vec3* const at = corners.positions + quad * 4;
        while (link != m_HrefInfos.end() && character.source > link->id + link->length) ++link;
        if (link != m_HrefInfos.end() && character.source > link->id)
            AddLetter(*link, quad, at, character.line != std::exchange(line, character.line));
        if (character.kind == TextCharacter::Box) {
            while (image < imagePlaces_.size() && imagePlaces_[image] < character.source) ShowImage(image++, nullptr);
            if (image < imagePlaces_.size() && imagePlaces_[image] == character.source) ShowImage(image++, at);
        }
        ++quad;
    }
    while (image < imagePlaces_.size()) ShowImage(image++, nullptr);
    for (const HrefInfo& each : m_HrefInfos) Colour(each, corners);
}

// An underline is a stretched dash, drawn four times on top of itself to look as solid as the letters.
void LinkImageText::AddUnderlines(VertexHelper& mesh) {
    constexpr int times = 4;
    size_t boxes = 0;
    for (const HrefInfo& link : m_HrefInfos) boxes += link.boxes.size();
    if (boxes == 0) return;
    int quad = mesh.vertexCount() / 4;
    const VertexHelper::Quads to = mesh.ResizeQuads(quad + int(boxes) * times);
    for (const HrefInfo& link : m_HrefInfos) {
        const Color32 left = (link.gradient ? link.gradient->Evaluate(0) : link.color).bytes(),
                      right = (link.gradient ? link.gradient->Evaluate(1) : link.color).bytes();
        for (const Rect& box : link.boxes) {
            const float low = box.y - m_UnLineOffset, high = low + m_UnLineHeight;
            const std::array<Vec3, 4> corners{
                Vec3{box.x, high, 0}, {box.xMax(), high, 0}, {box.xMax(), low, 0}, {box.x, low, 0}};
            for (int i = 0; i < times; ++i, ++quad) {
                const size_t at = size_t(quad) * 4;
                std::copy(corners.begin(), corners.end(), to.positions + at);
                std::copy_n(std::array{left, right, right, left}.begin(), 4, to.colors + at);
                std::copy_n(std::array{dash_[0], dash_[0], dash_[1], dash_[1]}.begin(), 4, to.uvs + at);
            }
        }
    }
}

void LinkImageText::TakeDash() {
    if (hasDash_) return;
    VertexHelper mesh;
    TextLayout layout;
    Generate("-", rectTransform().size(), mesh, layout);
    if (mesh.vertexCount() < 4) return;
    const Vec2 upperLeft = mesh.uvs()[0], lowerRight = mesh.uvs()[2];
    const float middle = (upperLeft.x + lowerRight.x) / 2;
    dash_ = {Vec2{middle, upperLeft.y}, Vec2{middle, lowerRight.y}};
    hasDash_ = true;
}

}  // namespace client
