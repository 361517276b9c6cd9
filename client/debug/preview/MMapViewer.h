// Reads a grid of walkable cells and shows them as boxes.
//
//     viewer.LoadFromFile("maps/12.mmap");
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/files/Bytes.h"
#include "engine/math/Matrix4.h"

namespace client {

class MMapViewer : public Component {
public:
    std::string inputPath;

    void LoadFromFile() { LoadFromFile(inputPath); }
    // Loads a grid. Throws if the file is missing, too short or damaged; the previous grid is kept then.
    void LoadFromFile(const std::string& path);
    void Read(ByteView file);

    int width() const { return width_; }
    int height() const { return height_; }
    // Returns a value for each cell, row by row. 0: the cell isn't walkable.
    const std::vector<int16_t>& cells() const { return moveable_index_; }

    void Update() override;

    BOOST_DESCRIBE_CLASS(MMapViewer, (Component),
                         (inputPath, (void())LoadFromFile, (void(const std::string&))LoadFromFile), (), ())

private:
    std::vector<int16_t> moveable_index_;
    std::vector<Matrix4> places_;  // transforms of the boxes
    int width_ = 0, height_ = 0;
};

}  // namespace client
