#include "client/ui/text/TextMeshProOspreyChatBox.h"

#include "client/render/quality/GameConfigAsset.h"
#include "client/script/ColorSettings.h"
#include "client/ui/text/ChatTexts.h"
#include "client/ui/text/LinkImageHandlers.h"
#include "client/ui/text/LinkImageText.h"
#include "client/ui/text/LinkMarkup.h"
#include "engine/core/Instantiate.h"
#include "engine/input/Input.h"
#include "engine/text/Text.h"
#include "engine/ui/Canvas.h"

namespace client {

// ---- conversion of markup into tags

template <class Write>
static std::string ReplaceImages(std::string_view text, Write write) {
    std::string output;
    size_t done = 0;
    while (const std::optional<ImageMarkup> image = ImageMarkup::Find(text, done)) {
        output += text.substr(done, image->begin - done);
        output += write(*image);
        done = image->end;
    }
    output += text.substr(done);
    return output;
}

static const BiaoQingAnimArgs* FindEmoticon(const ImageMarkup& image) {
    const auto* found = ChatTexts::ChatBiaoQingAnimation.Find(std::string(image.animation));
    return found ? &*found : nullptr;
}

std::string TextPreprocessor::ReplaceEmot(const std::string& str) {
    return ReplaceImages(str, [](const ImageMarkup& image) {
        static const BiaoQingAnimArgs unknown{.endIndex = 13};
        const BiaoQingAnimArgs* known = FindEmoticon(image);
        const BiaoQingAnimArgs& shown = known ? *known : unknown;
        return shown.sprAssetName.empty()
                   ? fmt::format("<sprite anim={},{},5>", shown.startIndex, shown.endIndex)
                   : fmt::format("<size={}><sprite=\"{}\" anim={},{},{}></size>", shown.size, shown.sprAssetName,
                                 shown.startIndex, shown.endIndex, shown.playSpeed);
    });
}

std::string TextPreprocessor::CommonPreprocessTextWithEmot(const std::string& text) {
    std::string output;
    size_t done = 0;
    while (const std::optional<LinkMarkup> link = LinkMarkup::Find(text, done)) {
        output.append(text, done, link->begin - done);
        output += MatchEvaluator(*link);
        done = link->end;
    }
    return done == 0 ? text : output.append(text, done);
}

std::string TextPreprocessor::MatchEvaluator(const LinkMarkup& link) {
    const std::string color(link.color);
    const auto& gradients = GameConfigAsset::globalConfig().mTmpGradientDictionary;
    if (auto gradient = gradients.find(color); gradient != gradients.end())
        return fmt::format("<link={}><gradient={}>[{}]</gradient></link>", link.value, gradient->second, link.name);
    const std::string code = globalHandlers ? globalHandlers->GetColorAlias(color)
                                            : ColorSettings::Instance().GetColorCode(color, true).value_or("");
    return fmt::format("<link={}><color={}>[{}]</color></link>", link.value, code, link.name);
}

void TextMeshProOspreyChatBox::ParseInputText() {
    static TextPreprocessor shared;
    textPreprocessor = &shared;
    TextMeshGraphic::ParseInputText();
    textPreprocessor = nullptr;
}

// ---- emoticons with their own sprite sheets

static const BiaoQingAnimArgs* FindCustom(const std::string& text) {
    for (size_t done = 0; const std::optional<ImageMarkup> image = ImageMarkup::Find(text, done); done = image->end) {
        const BiaoQingAnimArgs* known = FindEmoticon(*image);
        if (known && !known->sprAssetName.empty() &&
            known->sprAssetName != GameConfigAsset::globalConfig().m_DefalutChatSprAssetName)
            return known;
    }
    return nullptr;
}

bool TextMeshProOspreyChatBox::CheckIsCustomBiaoQing() const {
    return FindCustom(text()) != nullptr;
}

bool TextMeshProOspreyChatBox::ReplaceCustomBiaoQing() {
    const std::string before = text();
    if (!ImageMarkup::Find(before)) return false;
    if (const BiaoQingAnimArgs* custom = FindCustom(before))
        SetText(ReplaceImages(before, [&, pattern = custom->replaceStr](const ImageMarkup& image) {
            const std::string withSize = ReplaceAll(pattern, "$1", image.size);
            const std::string withName = ReplaceAll(withSize, "$2", image.animation);
            return ReplaceAll(withName, "$0", before.substr(image.begin, image.end - image.begin));
        }));
    return true;
}

// ---- clicks on links and beside them

int TextMeshProOspreyChatBox::LinkClick(const Vec2& pos, const Camera* camera) {
    const int index = FindIntersectingLink(pos, camera);
    if (index < 0) return -1;
    const TextLink link = textInfo().linkInfo[size_t(index)];
    ChatTexts::OnHRefClickEvent(name(), pos.x, pos.y, link.text, link.id, &sceneObject());
    return index;
}

void TextMeshProOspreyChatBox::OnPointerClick(PointerEventData& event) {
    event.Use();
    LinkClick(event.position, event.pressCamera.get());
}

void TextMeshProOspreyChatBox::OnButtonClick() {
    const Vec2 at = Input::touches().empty() ? Input::mousePosition() : Input::touches()[0].position;
    const Canvas* on = canvas();
    const Ref<TextMeshProOspreyChatBox> self = this;
    if (LinkClick(at, on ? on->camera() : nullptr) >= 0 || !self) return;
    if (const auto* channel = sceneObject().GetComponentInParent<ILinkImageTextChannelInfo>(true))
        ChatTexts::OnFieldClickEvent("", at.x, at.y, int(channel->PrefabType()), channel->channelID(), &sceneObject());
}

// ---- pictures behind links

TextMeshProOspreyChatBoxLinkExtension* TextMeshProOspreyChatBox::textMeshProOspreyChatBoxLinkExtension() const {
    return static_cast<TextMeshProOspreyChatBoxLinkExtension*>(m_TextMeshProOspreyChatBoxLinkExtension.get());
}
void TextMeshProOspreyChatBox::SetTextMeshProOspreyChatBoxLinkExtension(
    TextMeshProOspreyChatBoxLinkExtension* extension) {
    m_TextMeshProOspreyChatBoxLinkExtension = extension;
}

static std::optional<int> BackgroundOf(const TextLink& link) {
    const size_t mark = link.id.find("b#");
    if (mark == std::string::npos) return std::nullopt;
    const size_t first = mark + 2, end = link.id.find_first_not_of("0123456789", first);
    return ParseNumber<int>(std::string_view(link.id).substr(first, end == std::string::npos ? end : end - first));
}

// Returns the area of the link's visible letters on its first line.
static std::optional<Rect> PlaceOf(const TextLink& link, const TextMeshResult& text) {
    const TextMeshCharacter* first = nullptr;
    float left = 0, right = 0;
    for (int i = link.firstCharacter; i < link.firstCharacter + link.length && i < text.characterCount; ++i) {
        const TextMeshCharacter& character = text.characterInfo[size_t(i)];
        if (!character.isVisible) continue;
        if (!first) {
            first = &character;
            left = right = character.bottomLeft.position.x;
        }
        if (character.lineNumber != first->lineNumber) break;
        left = std::min(left, character.bottomLeft.position.x);  // the last letter is at the left in Hebrew
        right = std::max(right, character.topRight.position.x);
    }
    if (!first) return std::nullopt;
    return Rect::MinMax(left, first->descender, right, first->ascender);
}

void TextMeshProOspreyChatBox::CreateLinkBackground() {
    TextMeshProOspreyChatBoxLinkExtension* extension = textMeshProOspreyChatBoxLinkExtension();
    if (!extension) return;
    extension->SetDirty();
    for (const TextLink& link : textInfo().linkInfo) {
        const std::optional<int> index = BackgroundOf(link);
        const std::optional<Rect> place = index ? PlaceOf(link, textInfo()) : std::nullopt;
        if (place) extension->Spawn(*index, {place->x, place->yMax()}, place->size());
    }
}

void TextMeshProOspreyChatBoxLinkExtension::Awake() {
    if (m_Target) m_Target->SetTextMeshProOspreyChatBoxLinkExtension(this);
}

void TextMeshProOspreyChatBoxLinkExtension::SetDirty() {
    m_Dirty = true;
    m_RuntimeLinkBackgroundReq.clear();
}

void TextMeshProOspreyChatBoxLinkExtension::Spawn(int index, const Vec2& pos, const Vec2& size) {
    if (index < 0 || size_t(index) >= m_LinkBackgroundPrefab.size())
        return LogError("Spawn({}, {}):({}, {})", pos.x, pos.y, size.x, size.y);
    m_RuntimeLinkBackgroundReq.push_back({index, pos, size});
}

void TextMeshProOspreyChatBoxLinkExtension::LateUpdate() {
    if (!std::exchange(m_Dirty, false)) return;
    DespawnAll();
    if (m_Target) {
        const RectTransform& from = m_Target->rectTransform();
        RectTransform& own = RectTransform::Of(sceneObject());
        own.SetAnchoredPosition(from.anchoredPosition());
        own.SetSizeDelta(from.sizeDelta());
    }
    for (const RuntimeLinkBackgroundReq& request : std::exchange(m_RuntimeLinkBackgroundReq, {})) Spawn_Impl(request);
}

void TextMeshProOspreyChatBoxLinkExtension::DespawnAll() {
    for (const RuntimeLinkBackground& each : std::exchange(m_RuntimeLinkBackgrounds, {})) {
        if (!each.transform) continue;
        each.transform->sceneObject().SetActive(false);
        m_LinkBackgroundPool.push_back(each);
    }
}

void TextMeshProOspreyChatBoxLinkExtension::Spawn_Impl(const RuntimeLinkBackgroundReq& request) {
    RuntimeLinkBackground shown{nullptr, request.index};
    for (size_t i = 0; i < m_LinkBackgroundPool.size() && !shown.transform; ++i) {
        if (m_LinkBackgroundPool[i].prefabIndex != request.index || !m_LinkBackgroundPool[i].transform) continue;
        shown = m_LinkBackgroundPool[i];
        m_LinkBackgroundPool.erase(m_LinkBackgroundPool.begin() + ptrdiff_t(i));
    }
    SceneObject* prefab = m_LinkBackgroundPrefab[size_t(request.index)].get();
    if (!shown.transform && prefab)
        shown.transform = &RectTransform::Of(Instantiate(*prefab, {.parent = &transform()}));
    if (!shown.transform) return;
    shown.transform->sceneObject().SetActive(true);
    shown.transform->SetAnchoredPosition(request.pos);
    shown.transform->SetSizeDelta(request.size);
    m_RuntimeLinkBackgrounds.push_back(shown);
}

// ---- emoticons by number

void TextMeshProCustomEventHandler::RegisterTextMeshProRequest() {
    TextMesh::spriteAnimationRequest = &OnSpriteAnimationRequest;
}

bool TextMeshProCustomEventHandler::OnSpriteAnimationRequest(std::span<float, 3> values) {
    const auto& emoticons = GameConfigAsset::globalConfig().textMeshProEmotNameLookup();
    auto found = emoticons.find(int(values[0]));
    if (found == emoticons.end()) return false;
    const Emot_Lookup& known = found->second;
    values[0] = float(known.startIndex);
    values[1] = float(known.endIndex);
    values[2] = float(known.frameRate);
    return true;
}

}  // namespace client
