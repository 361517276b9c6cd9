// A text whose glyphs come from the textures of fonts. It is told when they have to be requested again, from
// StartUsingFonts until StopUsingFonts. Both take the same short time however many texts are shown, since windows show
// and hide thousands of them at once.
#pragma once

#include "engine/Common.h"

namespace engine {

class Font;

class FontUser {
public:
    // Tells all texts that the glyphs of a font have lost their places in the texture, or that a font was destroyed.
    static void TellAll(Font& font);

protected:
    FontUser() = default;
    FontUser(const FontUser&) = delete;
    ~FontUser() { StopUsingFonts(); }

    void StartUsingFonts();
    void StopUsingFonts();
    virtual void FontTextureRebuilt(Font& font) = 0;  // called for any font
};

}  // namespace engine
