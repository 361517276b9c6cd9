#include "client/ui/text/TextMeshProGradient.h"

#include "client/render/quality/GameConfigAsset.h"
#include "engine/core/SceneObject.h"

namespace client {

// ---- hook into the creation of the mesh

struct TextMeshFill::Fill {
    Ref<TextMeshFill> owner;
    void operator()(TextMeshResult& info, int character, int index_X4) const {
        TextMeshGraphic* text = owner ? owner->textMeshPro.get() : nullptr;
        if (!text) return;
        TextMeshInfo& mesh = info.meshInfo[size_t(info.characterInfo[size_t(character)].materialReferenceIndex)];
        const int first = mesh.vertexCount;
        text->FillCharacterVertexBuffers(character, index_X4);
        if (mesh.vertexCount > first) owner->Modify(info, mesh, size_t(first));
    }
};

void TextMeshFill::Awake() {
    if (!textMeshPro) textMeshPro = GetComponent<TextMeshGraphic>();
    if (isWanted_) RegisterVertexBuffersAction();
}

void TextMeshFill::RegisterVertexBuffersAction() {
    isWanted_ = true;
    if (!textMeshPro) return;
    textMeshPro->fillCharacter = textMeshPro->fillVolumetricCharacter = Fill{this};
    textMeshPro->SetVerticesDirty();
}

bool TextMeshFill::isRegistered() const {
    const Fill* present = textMeshPro ? textMeshPro->fillCharacter.target<Fill>() : nullptr;
    return present && present->owner.get() == this;
}

void TextMeshFill::UnRegisterVertexBuffersAction() {
    isWanted_ = false;
    if (!isRegistered()) return;  // another component has replaced this one
    textMeshPro->fillCharacter = textMeshPro->fillVolumetricCharacter = nullptr;
    textMeshPro->SetVerticesDirty();
}

Vec2 TextMeshFill::ShareOf(const TextMeshResult& info, const Vec3& corner) {
    if (!extent_) {
        Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
        for (int i = 0; i < info.characterCount; ++i) {
            const TextMeshCharacter& character = info.characterInfo[size_t(i)];
            if (!character.isVisible) continue;
            low = Min(low, character.bottomLeft.position.xy());
            high = Max(high, character.topRight.position.xy());
        }
        extent_ = Rect::MinMax(low.x, low.y, high.x, high.y);
    }
    return {extent_->width > 0 ? (corner.x - extent_->x) / extent_->width : 0,
            extent_->height > 0 ? (corner.y - extent_->y) / extent_->height : 0};
}

// ---- colours

void TextMeshProGradient::SetGradient(int colorType, const std::string& colorKey) {
    if (colorType == 0) {
        if (own_) std::tie(horizontalGradient, verticalGradient) = *own_;
        return UnRegisterVertexBuffersAction();
    }
    RegisterVertexBuffersAction();
    const auto& gradients = GameConfigAsset::globalConfig().GlobalGradient;
    const auto found = gradients.find(colorKey);
    if (found == gradients.end()) return;
    if (!own_) own_ = {horizontalGradient, verticalGradient};
    if (colorType == 1) horizontalGradient = found->second;
    if (colorType == 2) verticalGradient = found->second;
}

void TextMeshProGradient::Modify(TextMeshResult& info, TextMeshInfo& mesh, size_t first) {
    static constexpr Vec2 corners[] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    for (size_t i = 0; i < 4; ++i) {
        const Vec2 at = perQuad ? corners[i] : ShareOf(info, mesh.vertices[first + i]);
        mesh.colors32[first + i] = (horizontalGradient.Evaluate(at.x) * verticalGradient.Evaluate(at.y)).bytes();
    }
}

// ---- gradient textures

void TextMeshProGradientAdvance::Awake() {
    AnalyseGradientKey(gradientKey);
    TextMeshFill::Awake();
    SetGradientTexutre();
}
void TextMeshProGradientAdvance::OnEnable() {
    OnDirty();
    if (textMeshPro) textMeshPro->SetVerticesDirty();
}

void TextMeshProGradientAdvance::RegisterVertexBuffersAction() {
    TextMeshFill::RegisterVertexBuffersAction();
    if (!textMeshPro) return;
    textMeshPro->dirtyVertices.AddUnique({this, &TextMeshProGradientAdvance::OnDirty});
    textMeshPro->dirtyLayout.AddUnique({this, &TextMeshProGradientAdvance::OnDirty});
}
void TextMeshProGradientAdvance::UnRegisterVertexBuffersAction() {
    TextMeshFill::UnRegisterVertexBuffersAction();
    if (!textMeshPro) return;
    textMeshPro->dirtyVertices.Remove({this, &TextMeshProGradientAdvance::OnDirty});
    textMeshPro->dirtyLayout.Remove({this, &TextMeshProGradientAdvance::OnDirty});
}

void TextMeshProGradientAdvance::SetGradientTexutre() {
    if (gradientTexture && textMeshPro)
        textMeshPro->fontSharedMaterial().SetTexture("_GradientTex", gradientTexture.get());
}

void TextMeshProGradientAdvance::AnalyseGradientKey(const std::string& key) {
    float row = 0;
    int mode = 0;
    if (key.empty() || !GameConfigAsset::globalConfig().TryGetGradient(key, row, mode)) return;
    simplePixelY = row;
    gradientStyle = RichTextGradientMode(mode);
}

void TextMeshProGradientAdvance::ResetGradient(int colorType, const std::string& key) {
    gradientKey = key;
    if (colorType == 0) {
        UnRegisterVertexBuffersAction();
    } else {
        RegisterVertexBuffersAction();
        AnalyseGradientKey(key);
    }
    OnDirty();
    if (textMeshPro) textMeshPro->SetAllDirty();
}

void TextMeshProGradientAdvance::Modify(TextMeshResult& info, TextMeshInfo& mesh, size_t first) {
    mesh.hasNormals = true;
    for (size_t i = 0; i < 4; ++i) {
        const bool isRight = i >= 2, isLow = i == 0 || i == 3;
        float along = float(isRight);
        if (gradientStyle == RichTextGradientMode::HorizontalWord) along = ShareOf(info, mesh.vertices[first + i]).x;
        if (gradientStyle == RichTextGradientMode::VerticalWord) along = ShareOf(info, mesh.vertices[first + i]).y;
        if (gradientStyle == RichTextGradientMode::VerticalCharacter) along = float(isLow);
        mesh.normals[first + i] = {along, simplePixelY, 1};
        mesh.tangents[first + i] = {-1, 0, along, simplePixelY};
    }
}

}  // namespace client
