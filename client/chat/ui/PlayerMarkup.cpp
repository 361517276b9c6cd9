#include "client/chat/ui/PlayerMarkup.h"

#include "client/ui/text/LinkMarkup.h"
#include "engine/text/Text.h"

namespace client {
namespace {

constexpr float largestPicture = 64;
constexpr int mostPictures = 100;  // each is an object, and stays with its line

bool IsHarmless(std::string_view tag) {
    if (tag.starts_with('/')) tag.remove_prefix(1);
    const std::string name = ToLower(tag.substr(0, tag.find_first_of("= /")));
    constexpr std::string_view known[] = {"color", "b", "i", "sprite"};
    return name.starts_with('#') || std::find(std::begin(known), std::end(known), name) != std::end(known);
}

bool IsSmall(const ImageMarkup& picture) {
    const std::optional<float> size = ParseNumber<float>(picture.size);
    return size && *size <= largestPicture;
}

// Keeps the first thing at or behind a place, so that each character is looked at once.
template <class Markup>
class Ahead {
public:
    explicit Ahead(std::string_view text) : text_(text), next_(Markup::Find(text)) {}
    const Markup* At(size_t place) {
        if (next_ && next_->begin < place) next_ = Markup::Find(text_, place);
        return next_ && next_->begin == place ? &*next_ : nullptr;
    }

private:
    std::string_view text_;
    std::optional<Markup> next_;
};

}  // namespace

std::string PlayerMarkup::Tame(std::string_view text) {
    if (text.find('<') == text.npos) return std::string(text);
    Ahead<LinkMarkup> links(text);
    Ahead<ImageMarkup> pictures(text);
    std::string tame;
    int shown = 0;
    size_t done = 0, close = 0;
    for (size_t at = text.find('<'); at != text.npos; at = text.find('<', done)) {
        tame += text.substr(done, at - done);
        const LinkMarkup* link = links.At(at);
        const ImageMarkup* picture = link ? nullptr : pictures.At(at);
        if (close != text.npos && close <= at) close = text.find('>', at);
        if (link || (picture && IsSmall(*picture) && ++shown <= mostPictures)) {
            done = link ? link->end : picture->end;
            tame += text.substr(at, done - at);
        } else if (close != text.npos && IsHarmless(text.substr(at + 1, close - at - 1))) {
            done = close + 1;
            tame += text.substr(at, done - at);
        } else {
            done = at + 1;
            tame += "＜";
        }
    }
    return tame += text.substr(done);
}

}  // namespace client
