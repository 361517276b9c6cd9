#include "client/hud/overhead/HUDEntry.h"

#include "client/gui/display/CSGUIImage.h"
#include "client/gui/widgets/CSGUIProgressbar.h"
#include "client/ui/sprites/SpriteAnimationPlayer.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/TextMeshGraphic.h"

namespace client {
namespace {

template <class T>
bool Takes(HUD_ComponentInfo& entry, HUD_ComponentType type) {
    T* found = entry.comp->sceneObject().GetComponent<T>();
    if (!found || (entry.type != HUD_ComponentType::None && entry.type != type)) return false;
    entry.comp = found;
    entry.type = type;
    return true;
}

void Scale(const HUD_ComponentInfo& entry, bool visible) {
    entry.object().transform().SetLocalScale(visible ? Vec3::one : Vec3::zero);
}

// Returns the graphic whose colour SetColor changes.
engine::Graphic* Painted(const HUD_ComponentInfo& entry) {
    if (const auto* image = entry.As<CSGUIImage>(); image && image->IconImage) return image->IconImage.get();
    if (const auto* player = entry.As<SpriteAnimationPlayer>(); player && player->visualize)
        return player->visualize.get();
    return entry.object().GetComponent<engine::Graphic>();
}

}  // namespace

void HUD_ComponentInfo::Prepare() {
    FindKind();
    if (const auto* group = As<engine::CanvasGroup>())
        ownColor.a = group->alpha();
    else if (const engine::Graphic* graphic = Painted(*this))
        ownColor = graphic->color();
    if (const auto* bar = As<CSGUIProgressbar>(); bar && bar->progressImage)
        ownBarSprite = bar->progressImage->sprite();
    if (const auto* text = As<AnyText>(); text && name == "offlineText") ownWords = text->text();
}

void HUD_ComponentInfo::FindKind() {
    if (!comp) throw FormatError(fmt::format("an overhead display's part \"{}\" refers to nothing", name));
    if (name.empty()) name = object().name();
    using enum HUD_ComponentType;
    const bool isKnown = Takes<engine::Text>(*this, Text) || Takes<client::CSGUIImage>(*this, CSGUIImage) ||
                         Takes<CSGUIProgressbar>(*this, Progress) ||
                         Takes<SpriteAnimationPlayer>(*this, SpriteAnimation) || Takes<engine::Button>(*this, Button) ||
                         Takes<TextMeshGraphic>(*this, TextMeshProOsprey) ||
                         Takes<engine::LayoutGroup>(*this, LayoutGroup) ||
                         Takes<engine::CanvasGroup>(*this, CanvasGroup) || Takes<engine::Graphic>(*this, Graphic);
    if (isKnown || type == GameObject || type == ScalableGameObject || type == TemporaryBlock) return;
    Transform* parent = object().transform().parent();
    type = parent && parent->GetComponent<engine::LayoutGroup>() ? GameObject : ScalableGameObject;
}

void HUD_ComponentInfo::SetVisible(bool visible) const {
    using enum HUD_ComponentType;
    switch (type) {
        case Text:
        case CanvasGroup:
        case Graphic:
            return comp->SetEnabled(visible);
        case CSGUIImage:
            comp->SetEnabled(visible);
            if (UIImage* icon = As<client::CSGUIImage>()->IconImage.get()) icon->SetEnabled(visible);
            return;
        case LayoutGroup:
            comp->SetEnabled(visible);
            return Scale(*this, visible);
        case GameObject:
        case TemporaryBlock:
        case Button:
            return object().SetActive(visible);
        default:
            return Scale(*this, visible);
    }
}

void HUD_ComponentInfo::SetColor(const Color& color) const {
    if (auto* graphic = As<engine::Graphic>())
        graphic->SetColor(color);
    else if (auto* image = As<client::CSGUIImage>())
        image->SetColor(color);
    else if (auto* player = As<SpriteAnimationPlayer>())
        player->SetSpriteAnimationColor(color);
    else if (auto* group = As<engine::CanvasGroup>())
        group->SetAlpha(color.a);
}

// Sets the icon of an image. If `icon` is empty and the image has no sprite, hides the image, which would be drawn as a
// white square.
void HUD_ComponentInfo::SetIcon(const std::string& icon) const {
    auto* image = As<client::CSGUIImage>();
    if (!image) return;
    image->SetIcon(icon);
    UIImage* picture = image->IconImage.get();
    if (icon.empty() && picture && !picture->activeSprite()) picture->SetEnabled(false);
}

// Restores the template's state for the next use from the pool.
void HUD_ComponentInfo::Reset() {
    using enum HUD_ComponentType;
    initialFlag = false;
    SetColor(ownColor);
    if (auto* text = As<AnyText>()) text->SetText(ownWords);
    if (name == "offlineText") return SetVisible(false);
    if (type == Text || type == TextMeshProOsprey) {
        comp->SetEnabled(true);
        Scale(*this, true);
    } else if (type == CSGUIImage) {
        SetIcon("");
    } else if (type == Progress) {
        As<CSGUIProgressbar>()->HideSelf();
        As<CSGUIProgressbar>()->Forget();
        As<CSGUIProgressbar>()->SetProgressImage(ownBarSprite.get());
    } else if (type == SpriteAnimation) {
        As<SpriteAnimationPlayer>()->DisableVisible();
        Scale(*this, true);
    } else if (type == Button) {
        As<engine::Button>()->onClick.Clear();
        SetVisible(false);
    } else if (type != None && type != TemporaryBlock) {
        SetVisible(false);
    }
}

}  // namespace client
