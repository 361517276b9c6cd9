// The text of a child, whether it is a plain text or a text mesh.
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
    // Casts by the stored type: a dynamic_cast between the classes costs as much as setting a text.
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
    // Returns the child's own text, or the first one below it, active or not. Logs an error if there is none.
    static TextComponentCache GetTextComponentCache(const Transform& childTransform);
};

}  // namespace client
