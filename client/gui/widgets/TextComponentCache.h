// Whichever kind of text a child has.
//
//     TextComponentCache label = TextComponentCacheUtils::GetTextComponentCache(child);
//     if (AnyText* text = label.any()) text->SetText("12 coins");
#pragma once

#include "client/Common.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/TextMeshGraphic.h"

namespace client {

enum class CacheType : uint8_t { Null = 0, Text = 1, TextMeshProOsprey = 2 };
BOOST_DESCRIBE_ENUM(CacheType, Null, Text, TextMeshProOsprey)

class TextComponentCache {
public:
    static TextComponentCache Get() { return {}; }
    static TextComponentCache Get(Text* text) { return {text, CacheType::Text}; }
    static TextComponentCache Get(TextMeshGraphic* text) { return {text, CacheType::TextMeshProOsprey}; }

    CacheType cacheType() const { return cacheType_; }
    Text* text() const { return dynamic_cast<Text*>(graphic()); }
    TextMeshGraphic* textMeshProOsprey() const { return dynamic_cast<TextMeshGraphic*>(graphic()); }
    Graphic* graphic() const { return m_MaskableGraphic.get(); }
    // By its kind: a cast across the classes costs as much as a new text.
    AnyText* any() const {
        if (cacheType_ == CacheType::Text) return static_cast<Text*>(graphic());
        return static_cast<TextMeshGraphic*>(graphic());
    }

private:
    TextComponentCache() = default;
    TextComponentCache(Graphic* graphic, CacheType type)
        : m_MaskableGraphic(graphic), cacheType_(graphic ? type : CacheType::Null) {}
    Ref<Graphic> m_MaskableGraphic;
    CacheType cacheType_ = CacheType::Null;
};

class TextComponentCacheUtils {
public:
    // Its own, else the first below it, whether that is on or not. None is logged.
    static TextComponentCache GetTextComponentCache(const Transform& childTransform);
};

}  // namespace client
