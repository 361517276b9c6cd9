#include "engine/ui/text/StandardFonts.h"

#include <fontconfig/fontconfig.h>
#if __has_feature(address_sanitizer)
#include <sanitizer/lsan_interface.h>
#endif

#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/jobs/ThreadPool.h"

namespace engine {
namespace {

struct InstalledFont {
    fs::path path;
    const FcCharSet* characters = nullptr;
    std::shared_ptr<const Bytes> file;  // read when a text needs it
};

std::vector<InstalledFont> FindInstalledFonts() {
#if __has_feature(address_sanitizer)
    const __lsan::ScopedDisabler ignoresLeaks;  // the library loses a little memory when it reads its settings
#endif
    std::vector<InstalledFont> found;
    FcPattern* const wanted = FcNameParse(reinterpret_cast<const FcChar8*>("sans"));
    FcConfigSubstitute(nullptr, wanted, FcMatchPattern);
    FcDefaultSubstitute(wanted);
    FcResult result;
    // The best fonts first. The set owns the `characters`, so it is never deleted.
    const FcFontSet* const fonts = FcFontSort(nullptr, wanted, FcFalse, nullptr, &result);
    for (int i = 0; fonts && i < fonts->nfont; ++i) {
        FcBool hasOutlines = FcFalse, isColoured = FcFalse;
        int index = 0;  // in a collection, of which FontFace reads the first font
        FcCharSet* characters = nullptr;
        FcChar8* path = nullptr;
        FcPatternGetBool(fonts->fonts[i], FC_OUTLINE, 0, &hasOutlines);
        FcPatternGetBool(fonts->fonts[i], FC_COLOR, 0, &isColoured);
        FcPatternGetInteger(fonts->fonts[i], FC_INDEX, 0, &index);
        FcPatternGetCharSet(fonts->fonts[i], FC_CHARSET, 0, &characters);
        FcPatternGetString(fonts->fonts[i], FC_FILE, 0, &path);
        if (hasOutlines && !isColoured && index == 0 && characters && path)
            found.push_back({reinterpret_cast<const char*>(path), characters, nullptr});
    }
    FcPatternDestroy(wanted);
    return found;
}

std::vector<InstalledFont>& InstalledFonts() {
    static auto* fonts = new std::vector<InstalledFont>(FindInstalledFonts());
    return *fonts;
}

}  // namespace

const std::vector<std::shared_ptr<const Bytes>>& StandardFonts() {
    static const auto* files = [] {
        // Finding all other fonts takes up to 100 ms, so it is done before a text needs them.
        ThreadPool::Shared().Start([](const Job&) { InstalledFonts(); });
        auto* present = new std::vector<std::shared_ptr<const Bytes>>;
        for (const char* path : {"/usr/share/fonts/truetype/open-sans/OpenSans-Regular.ttf",
                                 "/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf",
                                 "/usr/share/fonts/truetype/droid/DroidSansFallbackFull.ttf"})
            if (fs::exists(path)) present->push_back(std::make_shared<const Bytes>(ReadFile(path)));
        return present;
    }();
    return *files;
}

std::unique_ptr<FontFace> InstalledFontWith(char32_t character) {
    std::vector<InstalledFont>& fonts = InstalledFonts();
    for (size_t i = 0; i < fonts.size();) {
        if (!FcCharSetHasChar(fonts[i].characters, character)) {
            ++i;
            continue;
        }
        try {
            if (!fonts[i].file) fonts[i].file = std::make_shared<const Bytes>(ReadFile(fonts[i].path));
            auto face = std::make_unique<FontFace>(fonts[i].file, fonts[i].path.string());
            if (face->Find(character).glyph) return face;
        } catch (const std::exception& error) {
            LogWarning("an installed font can't be used: {}", error.what());
        }
        fonts.erase(fonts.begin() + ptrdiff_t(i));  // damaged, or in a format that only other programs read
    }
    return nullptr;
}

}  // namespace engine
