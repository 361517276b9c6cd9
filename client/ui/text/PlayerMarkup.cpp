#include "client/ui/text/PlayerMarkup.h"

#include "client/common/PlayerText.h"
#include "client/ui/text/LinkMarkup.h"
#include "engine/text/Text.h"

namespace client {
namespace {

constexpr float largestPicture = 64;
// limit for one text, since each picture creates an object that exists as long as the line
constexpr int maxPictures = 100;

// Returns the name of a tag, or "" if another tag begins inside it, because texts apply only the inner tag then.
std::string NameOf(std::string_view tag) {
    constexpr size_t longerThanAll = 8;
    if (tag.find('<') != tag.npos) return "";
    if (tag.starts_with('/')) tag.remove_prefix(1);
    // shortened before ToLower copies it; otherwise, a text with many "<" would take very long
    tag = tag.substr(0, longerThanAll);
    return ToLower(tag.substr(0, tag.find_first_of("= /")));
}
bool IsColor(const std::string& tag) {
    return tag == "color" || tag.starts_with('#');
}
bool IsStyle(const std::string& tag) {
    return tag == "b" || tag == "i";
}

// Removes tags from the name, colour and value of a link, because these are inserted into new tags later.
std::string Tamed(const LinkMarkup& link) {
    return fmt::format("<a;{};{};{};/>", PlayerText::Plain(link.name), PlayerText::Plain(link.color),
                       PlayerText::Plain(link.value));
}

// Keeps only the size and the animation: other options could move the picture anywhere on the screen or turn it into a
// button.
std::string Tamed(const ImageMarkup& picture) {
    return fmt::format("<quad size={} ani={} />", picture.size, picture.animation);
}

bool IsSmall(const ImageMarkup& picture) {
    const std::optional<float> size = ParseNumber<float>(picture.size);
    return size && *size <= largestPicture;
}

// Finds successive links or pictures. It remembers the next one, so that the text is searched only once.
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

std::string TameAs(bool isPlain, std::string_view written) {
    const std::string line = PlayerText::OnOneLine(written);
    if (line.find('<') == line.npos) return line;
    const std::string_view text = line;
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
        const std::string tag = close == text.npos ? "" : NameOf(text.substr(at + 1, close - at - 1));
        if (link) {
            done = link->end;
            tame += isPlain ? PlayerText::Plain(link->name) : Tamed(*link);
        } else if (picture && IsSmall(*picture) && ++shown <= maxPictures) {
            done = picture->end;
            tame += Tamed(*picture);
        } else if (tag == "sprite" || IsStyle(tag) || IsColor(tag)) {
            done = close + 1;
            if (tag == "sprite" || (IsStyle(tag) && !isPlain)) tame += text.substr(at, done - at);
        } else {
            done = at + 1;
            tame += "＜";
        }
    }
    return tame += text.substr(done);
}

}  // namespace

std::string PlayerMarkup::Tame(std::string_view text) {
    return TameAs(false, text);
}
std::string PlayerMarkup::Plain(std::string_view text) {
    return TameAs(true, text);
}

}  // namespace client
