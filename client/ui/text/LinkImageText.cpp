#include "client/ui/text/LinkImageText.h"

#include "client/render/quality/GameConfigAsset.h"
#include "client/script/ColorSettings.h"
#include "client/ui/text/ChatTexts.h"
#include "client/ui/text/LinkImageHandlers.h"
#include "client/ui/text/LinkMarkup.h"
#include "engine/core/Instantiate.h"
#include "engine/text/ColorText.h"
#include "engine/text/Text.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/events/EventSystem.h"
#include "engine/ui/text/RichText.h"

namespace client {

LinkImageText::LinkImageText() = default;
LinkImageText::~LinkImageText() = default;

void LinkImageText::OnEnable() {
    hasDash_ = false;  // the font may have changed while the text was hidden
    Text::OnEnable();
}

void LinkImageText::FontTextureRebuilt(Font& font) {
    hasDash_ = false;
    Text::FontTextureRebuilt(font);
}

// ---- from the given text to the shown text

void LinkImageText::SetRawText(const std::string& value) {
    const bool hasTemplatesWords = m_rawText.empty() && !text().empty();
    if ((value == given_ || value == m_rawText) && !hasTemplatesWords) return;
    given_ = value;
    m_rawText = SpaceHand(m_EnabledRawTextEmbracedColor
                              ? fmt::format("<color={:.7}>{}</color>", ColorText(m_RawTextEmbracedColor), value)
                              : value);
    const std::string output = GetOutputText(m_rawText);
    UpdateQuadImage(output);
    Text::SetText(output);
    SetVerticesDirty();  // the links may have changed even if the shown text hasn't
}

void LinkImageText::Recycle() {
    SetRawText("");
}

// Makes all spaces outside tags non-breaking.
std::string LinkImageText::SpaceHand(const std::string& input) {
    if (input.find(' ') == std::string::npos) return input;
    std::string output;
    output.reserve(input.size() + 16);
    bool isInTag = false;
    for (char c : input) {
        if (c == '<' || c == '>') isInTag = c == '<';
        if (c == ' ' && !isInTag)
            output += "\u00A0";
        else
            output += c;
    }
    return output;
}

std::string LinkImageText::GetOutputText(const std::string& outputText) {
    const std::string source = ReplaceAll(outputText, "·", "");
    m_HrefInfos.clear();
    std::string output;
    size_t done = 0;
    uint32_t written = 0;  // length of `output` in characters, not bytes
    const auto write = [&](std::string_view part) {
        output += part;
        written += CountCharacters(part);
    };
    while (const std::optional<LinkMarkup> markup = LinkMarkup::Find(source, done)) {
        write(std::string_view(source).substr(done, markup->begin - done));
        HrefInfo& link = m_HrefInfos.emplace_back();
        link.name = markup->name;
        link.val = markup->value;
        link.isPlain = link.val.find("notLink") != std::string::npos;
        std::string color(markup->color);
        const auto& gradients = GameConfigAsset::globalConfig().GlobalGradient;
        if (auto gradient = gradients.find(color); gradient != gradients.end())
            link.gradient = gradient->second;
        else
            color = globalHandlers ? globalHandlers->GetColorAlias(color)
                                   : ColorSettings::Instance().GetColorCode(color, true).value_or("");
        link.color = ParseColor(color).value_or(Color::white);
        write("<color=" + color + ">");
        link.id = written - 1;
        write(link.name);
        link.length = written - 1 - link.id;
        write("</color>");
        done = markup->end;
    }
    return done == 0 ? source : output + source.substr(done);
}

// ---- pictures

void LinkImageText::UpdateQuadImage(const std::string& parsedText) {
    for (const std::unique_ptr<ImageInfo>& image : m_ImagesPool) image->OnRecycle();
    imagePlaces_.clear();
    static GlobalHandlers usual;
    size_t counted = 0, done = 0;
    uint32_t characters = 0;
    while (const std::optional<ImageMarkup> markup = ImageMarkup::Find(parsedText, done)) {
        characters += CountCharacters(std::string_view(parsedText).substr(counted, markup->begin - counted));
        counted = markup->begin;
        done = markup->end;
        ImageInfo* image = NextImage();
        if (!image) return;
        imagePlaces_.push_back(characters);
        const std::shared_ptr<GlobalHandlers> handlers = globalHandlers;
        (handlers ? *handlers : usual).LinkImageTextOptionParser(*this, *image, markup->options);
    }
}

LinkImageText::ImageInfo* LinkImageText::NextImage() {
    const size_t next = imagePlaces_.size();
    // this picture's object has been destroyed, so it and all later ones are created anew
    if (next < m_ImagesPool.size() && !m_ImagesPool[next]->rectTransform()) m_ImagesPool.resize(next);
    if (next == m_ImagesPool.size()) {
        if (!ImagePrefab) return nullptr;
        SceneObject& made = Instantiate(ImagePrefab->sceneObject(), {.parent = &transform()});
        made.transform().SetLocalPosition({});
        made.SetLayer(sceneObject().layer());
        made.SetActive(true);
        m_ImagesPool.push_back(std::make_unique<ImageInfo>(made));
    }
    return m_ImagesPool[next].get();
}

// Places a picture over its square and collapses the square. Hides the picture if `corners` is null, which means that
// its line isn't drawn.
void LinkImageText::ShowImage(size_t index, Vec3* corners) {
    const ImageInfo& image = *m_ImagesPool[index];
    RectTransform* place = image.rectTransform();
    if (!place) return;
    place->SetLocalScale(corners ? Vec3::one : Vec3::zero);
    if (!corners) return;
    const Vec2 at = corners[3].xy() + place->sizeDelta() * ImageAlign + image.offset;
    place->SetLocalPosition({at.x, at.y, 0});
    std::fill_n(corners + 1, 3, corners[0]);
}

// ---- clicks on links and beside them

void LinkImageText::ClickAction(const PointerEventData& eventData) {
    const std::shared_ptr<GlobalHandlers> handlers = globalHandlers;
    const Vec2 at = eventData.position;
    const std::optional<Vec2> local = ScreenPlace::ToLocal(rectTransform(), at, eventData.pressCamera.get());
    for (const HrefInfo& link : m_HrefInfos)
        for (const Rect& box : link.boxes) {
            if (!local || !box.Contains(*local)) continue;
            const std::string text = link.name, value = link.val;  // copies: the callback may change the text
            if (onHRefClick) return onHRefClick(text, value);
            if (handlers) handlers->OnHRefClickEvent(name(), at.x, at.y, text, value, &sceneObject());
            return;
        }
    if (!handlers) return;
    constexpr int noChannel = -666666;
    const auto* channel = sceneObject().GetComponentInParent<ILinkImageTextChannelInfo>(true);
    handlers->OnFieldClickEvent(name(), at.x, at.y, int(PrefabType), channel ? channel->channelID() : noChannel,
                                &sceneObject());
}

void LinkImageText2::OnBtnClick(SceneObject* obj) {
    constexpr std::string_view order = "opera=";
    const auto above = [&](int levels) {
        Transform* at = obj ? &obj->transform() : nullptr;
        while (at && levels-- > 0) at = at->parent();
        return at;
    };
    const Transform* line = above(2);
    const LinkImageText* text = line ? line->GetComponent<LinkImageText>() : nullptr;
    if (!text) return;
    const std::string shown = ReplaceAll(text->text(), "\u00A0", " ");
    if (const size_t at = shown.find(order); at != std::string::npos && at > 0) {
        for (const std::string& piece : Split(shown, ' '))
            if (piece.find(order) != std::string::npos)
                ChatTexts::OnHRefClickEvent("", 0, 0, "", ReplaceAll(piece, order, ""), &sceneObject());
        return;
    }
    if (superParentName.empty()) {
        const Transform* top = above(7);
        superParentName = top ? top->name() : "-1";
        isInSimpleChat = superParentName.find("SimpleChat") != std::string::npos;
    }
    if (isInSimpleChat) ChatTexts::OpenChatWin();
}

}  // namespace client
