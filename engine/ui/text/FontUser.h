// A text whose glyphs come from the textures of fonts. It is told when they have to be requested again, from
// StartUsingFonts until StopUsingFonts. Both take the same short time however many texts are shown, since windows show
// and hide thousands of them at once.
#pragma once

#include "engine/Common.h"

namespace engine {

class Font;

class FontUser {
protected:
    FontUser() = default;
    FontUser(const FontUser&) = delete;
    ~FontUser() { StopUsingFonts(); }

    void StartUsingFonts();
    void StopUsingFonts();
    // Called for any font, when `Font::textureRebuilt` is fired.
    virtual void FontTextureRebuilt(Font& font) = 0;

private:
    static void TellAll(Font& font);
};

}  // namespace engine
