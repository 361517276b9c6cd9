// A plain text or a text mesh, in the same form for scripts:
//
//     UIHelper.FindText(window, "Head/Name").text = "Anna"      -- does nothing if there is no such text
#pragma once

#include "client/gui/widgets/TextComponentCache.h"

namespace client {

class CSGUITextOrTMP {
public:
    // Returns the object's plain text or, if it has none, its text mesh. The result is empty if the object has no text.
    static std::shared_ptr<CSGUITextOrTMP> Of(const SceneObject* object);
    // returns an object that has no text yet
    static std::shared_ptr<CSGUITextOrTMP> New() { return std::make_shared<CSGUITextOrTMP>(); }

    void SetText(Text* text) { held_ = TextComponentCache::Get(text); }
    void SetTextMeshPro(TextMeshGraphic* text) { held_ = TextComponentCache::Get(text); }

    std::string text() const { return held_.any() ? held_.any()->text() : ""; }
    void WriteText(const std::string& text) const;
    float fontSize() const;
    void SetFontSize(float size) const;
    float lineSpacing() const;
    void SetLineSpacing(float spacing) const;
    float preferredWidth() const;
    float preferredHeight() const;
    Color color() const { return held_.graphic() ? held_.graphic()->color() : Color::black; }
    void SetColor(const Color& color) const;
    bool isDestroy() const { return !held_.graphic(); }
    SceneObject* gameObject() const { return held_.graphic() ? &held_.graphic()->sceneObject() : nullptr; }
    Transform* transform() const { return held_.graphic() ? &held_.graphic()->transform() : nullptr; }

    BOOST_DESCRIBE_CLASS(CSGUITextOrTMP, (), (New, SetText, SetTextMeshPro), (), ())

private:
    // Returns a property of the text, whichever kind it is, or 0 without a text.
    template <class F>
    float Ask(F question) const {
        if (Text* plain = held_.text()) return float(question(*plain));
        if (TextMeshGraphic* rich = held_.textMeshProOsprey()) return float(question(*rich));
        return 0;
    }
    TextComponentCache held_ = TextComponentCache::Get();
};

}  // namespace client
