// Text with links and animated pictures: chat lines, notices, speech bubbles.
//
//     text.SetText("<a;Moon Blade;#ff8800;item,42;/> for <quad size=26 ani=12 />");
//     text.onHRefClick = [](const std::string& name, const std::string& value) { ... };    // "Moon Blade", "item,42"
//
// Links only react to taps if the template connects its click event: "OnClickEvent": {"calls": [{"target": ".",
// "operation": "ClickAction"}]}.
//
// LinkMarkup.h describes the markup of links and pictures; all other tags are those of plain texts. A link's colour may
// name a gradient of the game's configuration. The text leaves a square free for each picture. The `globalHandlers`
// (LinkImageHandlers.h) define the other options of pictures, and handle clicks if the callbacks here aren't set.
#pragma once

#include "client/ui/touch/PointerEvents.h"
#include "engine/math/Gradient.h"
#include "engine/ui/text/Text.h"

namespace engine {
class UIImage;
}  // namespace engine

namespace client {

// Where in the interface a chat line is shown.
enum class PrefabTypeEnum { ChatFullLeft = 0, ChatFullRight = 1, ChatFullMid = 2, ChatQuick = 3, Else = 4 };
BOOST_DESCRIBE_ENUM(PrefabTypeEnum, ChatFullLeft, ChatFullRight, ChatFullMid, ChatQuick, Else)

// Tells a text its chat channel. Implemented by a component on the text's object or on an ancestor.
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
    bool m_EnabledRawTextEmbracedColor = false;  // encloses every text in a colour tag with `m_RawTextEmbracedColor`
    Color m_RawTextEmbracedColor = Color::white;
    Vec2 ImageAlign{0, 0.85f};  // offset of a picture from its square, as a share of the picture's size
    float m_UnLineHeight = 2, m_UnLineOffset = 1;
    bool EnableUnline = true;

    Delegate<void(const std::string& tag)> onButtonClick;
    Delegate<void(const std::string& name, const std::string& value)> onHRefClick;
    static inline std::shared_ptr<GlobalHandlers> globalHandlers;

    struct HrefInfo {
        // index of the last character of the link's opening tag; length of the link's name
        uint32_t id = 0, length = 0;
        int startIndex = -1, endIndex = -1;  // first and last vertex in the mesh; -1: not drawn
        std::string name, val;
        Color color = Color::white;
        std::optional<Gradient> gradient;
        std::vector<Rect> boxes;     // the areas that the link covers, one per line of text
        std::vector<int> boxStarts;  // for each box, its first vertex in the mesh
        bool isPlain = false;        // only coloured, not underlined or clickable
    };
    const std::vector<HrefInfo>& links() const { return m_HrefInfos; }
    const std::vector<std::unique_ptr<ImageInfo>>& images() const { return m_ImagesPool; }
    size_t imageCount() const { return imagePlaces_.size(); }  // number of pictures in the present text

    // The given text, with non-breaking spaces. text() is what it becomes after its markup has been replaced.
    const std::string& rawText() const { return m_rawText; }
    void SetRawText(const std::string& value);
    void SetText(const std::string& text) override { SetRawText(text); }
    virtual std::string GetOutputText(const std::string& outputText);
    static std::string SpaceHand(const std::string& input);
    void Recycle();

    // Reports a click on the text, whether it hits a link or not. Templates connect this function to OnClickEvent.
    void ClickAction(const PointerEventData& eventData);
    void OnButtonClick(const std::string& tagName) { onButtonClick(tagName); }

    void OnPointerDown(PointerEventData& event) override { OnDownEvent.Fire(event); }
    void OnPointerClick(PointerEventData& event) override { OnClickEvent.Fire(event); }
    void OnPointerUp(PointerEventData& event) override { OnUpEvent.Fire(event); }
    void OnEnable() override;

    LinkImageText();
    ~LinkImageText() override;

    BOOST_DESCRIBE_CLASS(LinkImageText, (Text),
                         (PrefabType, OnDownEvent, OnClickEvent, OnUpEvent, ImagePrefab, m_EnabledRawTextEmbracedColor,
                          m_RawTextEmbracedColor, ImageAlign, m_UnLineHeight, m_UnLineOffset, EnableUnline,
                          onButtonClick, onHRefClick, rawText, SetRawText, Recycle, ClickAction),
                         (), ())

protected:
    void OnPopulateMesh(VertexHelper& mesh) override;
    void FontTextureRebuilt(Font& font) override;

private:
    void UpdateQuadImage(const std::string& parsedText);
    ImageInfo* NextImage();
    void PlaceParts(VertexHelper& mesh);
    void ShowImage(size_t index, Vec3* corners);
    void AddUnderlines(VertexHelper& mesh);
    void TakeDash();

    std::string m_rawText, given_;
    std::vector<HrefInfo> m_HrefInfos;
    std::vector<std::unique_ptr<ImageInfo>> m_ImagesPool;
    std::vector<uint32_t> imagePlaces_;  // index of the character that each picture replaces
    std::array<Vec2, 2> dash_;           // texture coordinates in the middle of a dash: upper and lower edge
    bool hasDash_ = false;
};

// Component of the lines in the small chat panel. The buttons of a line call OnBtnClick.
class LinkImageText2 : public Component {
public:
    std::string superParentName;
    bool isInSimpleChat = false;
    void OnBtnClick(SceneObject* obj);
    BOOST_DESCRIBE_CLASS(LinkImageText2, (Component), (superParentName, isInSimpleChat, OnBtnClick), (), ())
};

}  // namespace client
