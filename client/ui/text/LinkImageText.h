// Text with links and moving pictures: chat lines, notices, speech bubbles.
//
//     text.SetText("<a;Moon Blade;#ff8800;item,42;/> for <quad size=26 ani=12 />");
//     text.onHRefClick = [](const std::string& name, const std::string& value) { ... };    // "Moon Blade", "item,42"
//
// Its links hear taps by an event of the template: "OnClickEvent": {"calls": [{"target": ".", "operation": "ClickAction"}]}.
//
// LinkMarkup.h describes both; all other tags are those of plain texts. A link's colour may be that of a gradient of
// the game's configuration. Pictures lie over the squares that the text leaves free for them. What they can do besides
// moving, and who hears of clicks without callbacks here, is up to the `globalHandlers` (LinkImageHandlers.h).
#pragma once

#include "client/ui/touch/PointerEvents.h"
#include "engine/math/Gradient.h"
#include "engine/ui/text/Text.h"

namespace engine {
class UIImage;
}  // namespace engine

namespace client {

// Where a chat line stands.
enum class PrefabTypeEnum { ChatFullLeft = 0, ChatFullRight = 1, ChatFullMid = 2, ChatQuick = 3, Else = 4 };
BOOST_DESCRIBE_ENUM(PrefabTypeEnum, ChatFullLeft, ChatFullRight, ChatFullMid, ChatQuick, Else)

// On the text's object or above it.
class ILinkImageTextChannelInfo {
public:
    virtual int channelID() const = 0;
    virtual PrefabTypeEnum PrefabType() const = 0;

protected:
    ~ILinkImageTextChannelInfo() = default;
};

class LinkImageText : public Text, public PointerDownHandler, public PointerClickHandler, public PointerUpHandler {
public:
    class ImageInfo;
    class GlobalHandlers;

    PrefabTypeEnum PrefabType = PrefabTypeEnum::Else;
    OnClickEventHandler OnDownEvent, OnClickEvent, OnUpEvent;
    Ref<UIImage> ImagePrefab;
    bool m_EnabledRawTextEmbracedColor = false;  // puts every text in this colour
    Color m_RawTextEmbracedColor = Color::white;
    Vec2 ImageAlign{0, 0.85f};  // how far a picture lies off its square, in shares of its own size
    float m_UnLineHeight = 2, m_UnLineOffset = 1;
    bool EnableUnline = true;

    Delegate<void(const std::string& tag)> onButtonClick;
    Delegate<void(const std::string& name, const std::string& value)> onHRefClick;
    static inline std::shared_ptr<GlobalHandlers> globalHandlers;

    struct HrefInfo {
        uint32_t id = 0, length = 0;         // which character ends its opening tag, and how many its name has
        int startIndex = -1, endIndex = -1;  // its first and last corner in the mesh; -1: not drawn
        std::string name, val;
        Color color = Color::white;
        std::optional<Gradient> gradient;
        std::vector<Rect> boxes;  // one for each of its lines
        bool isPlain = false;     // coloured, and that's all
    };
    const std::vector<HrefInfo>& links() const { return m_HrefInfos; }
    const std::vector<std::unique_ptr<ImageInfo>>& images() const { return m_ImagesPool; }
    size_t imageCount() const { return imagePlaces_.size(); }  // of them, in this text

    // As it was given, with blanks at which no line ends; `text` is what became of it.
    const std::string& rawText() const { return m_rawText; }
    void SetRawText(const std::string& value);
    void SetText(const std::string& text) override { SetRawText(text); }
    virtual std::string GetOutputText(const std::string& outputText);
    static std::string SpaceHand(const std::string& input);
    void Recycle();

    // For the listeners of OnClickEvent: what was met, a link or the free field?
    void ClickAction(const PointerEventData& eventData);
    void OnButtonClick(const std::string& tagName) { onButtonClick(tagName); }

    void OnPointerDown(PointerEventData& event) override { OnDownEvent.Fire(event); }
    void OnPointerClick(PointerEventData& event) override { OnClickEvent.Fire(event); }
    void OnPointerUp(PointerEventData& event) override { OnUpEvent.Fire(event); }
    void Awake() override;
    void OnDestroy() override;

    LinkImageText();
    ~LinkImageText() override;

    BOOST_DESCRIBE_CLASS(LinkImageText, (Text),
                         (PrefabType, OnDownEvent, OnClickEvent, OnUpEvent, ImagePrefab, m_EnabledRawTextEmbracedColor,
                          m_RawTextEmbracedColor, ImageAlign, m_UnLineHeight, m_UnLineOffset, EnableUnline,
                          onButtonClick, onHRefClick, rawText, SetRawText, Recycle, ClickAction),
                         (), ())

protected:
    void OnPopulateMesh(VertexHelper& mesh) override;

private:
    void UpdateQuadImage(const std::string& parsedText);
    ImageInfo* NextImage();
    void PlaceParts(VertexHelper& mesh);
    void ShowImage(size_t index, Vec3* corners);
    void AddUnderlines(VertexHelper& mesh);
    void TakeDash();
    void ForgetDash(Font&) { hasDash_ = false; }

    std::string m_rawText, given_;
    std::vector<HrefInfo> m_HrefInfos;
    std::vector<std::unique_ptr<ImageInfo>> m_ImagesPool;
    std::vector<uint32_t> imagePlaces_;  // which character of the text each picture stands for
    std::array<Vec2, 2> dash_;           // the middle of a dash in the font's texture: upper and lower edge
    bool hasDash_ = false;
};

// On a line of the small chat panel. The buttons on it call OnBtnClick.
class LinkImageText2 : public Component {
public:
    std::string superParentName;
    bool isInSimpleChat = false;
    void OnBtnClick(SceneObject* obj);
    BOOST_DESCRIBE_CLASS(LinkImageText2, (Component), (superParentName, isInSimpleChat, OnBtnClick), (), ())
};

}  // namespace client
