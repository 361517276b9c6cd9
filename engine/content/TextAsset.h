// A file as it is, available as bytes and as UTF-8 text.
#pragma once

#include "engine/core/Asset.h"
#include "engine/files/Files.h"

namespace engine {

class TextAsset : public Asset {
public:
    explicit TextAsset(Bytes bytes) : bytes_(std::move(bytes)) {}

    const Bytes& bytes() const { return bytes_; }
    std::string_view text() const { return WithoutByteOrderMark(AsText(bytes_)); }

    BOOST_DESCRIBE_CLASS(TextAsset, (Asset), (), (), ())

private:
    Bytes bytes_;
};

}  // namespace engine
