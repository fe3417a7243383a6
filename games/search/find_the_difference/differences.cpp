#include "games/search/find_the_difference/differences.h"

#include <array>

#include "engine/log.h"

namespace find_the_difference {

namespace {

constexpr int side = 7;             ///< of the blocks that are compared
constexpr float tolerance = 0.12f;  ///< so far may a channel of two blocks differ
constexpr int growth = 2;           ///< by so many blocks a difference is grown on all sides

using Channels = std::array<float, 3>;

Channels meanOf(const Texture& image, int column, int row) {
    Channels sum{};
    auto pixels = image.pixels();
    for (int y = row * side; y < (row + 1) * side; y++)
        for (int x = column * side; x < (column + 1) * side; x++) {
            const Pixel& pixel = pixels[size_t(y) * image.width() + x];
            sum[0] += pixel.r;
            sum[1] += pixel.g;
            sum[2] += pixel.b;
        }
    for (float& channel : sum) channel /= 255.f * side * side;
    return sum;
}

bool areAlike(const Channels& one, const Channels& other) {
    for (size_t i = 0; i < one.size(); i++)
        if (std::abs(one[i] - other[i]) > tolerance) return false;
    return true;
}

}  // namespace

Vec2 Differences::Block::middle() const { return Vec2{float(column), float(row)} * side + Vec2{side / 2, side / 2}; }

Differences::Differences(const Texture& one, const Texture& other) {
    if (one.width() != other.width() || one.height() != other.height()) {
        log("The images are not of same resolution!");
        return;
    }
    columns = one.width() / side;
    rows = one.height() / side;
    marks.resize(size_t(columns) * rows);
    for (int column = 0; column < columns; column++)
        for (int row = 0; row < rows; row++)
            if (!areAlike(meanOf(one, column, row), meanOf(other, column, row))) markAround({column, row});
}

bool Differences::isInside(Block block) const {
    return block.column >= 0 && block.row >= 0 && block.column < columns && block.row < rows;
}

bool Differences::isDifferent(Block block) const { return isInside(block) && marks[size_t(block.row) * columns + block.column]; }

void Differences::markAround(Block block) {
    for (int column = block.column - growth; column <= block.column + growth; column++)
        for (int row = block.row - growth; row <= block.row + growth; row++)
            if (isInside({column, row})) marks[size_t(row) * columns + column] = true;
}

std::optional<Vec2> Differences::take(Vec2 finger, float reach) {
    std::optional<Block> nearest;
    float least = reach;
    for (int column = 0; column < columns; column++)
        for (int row = 0; row < rows; row++) {
            Block block{column, row};
            float away = distance(block.middle(), finger);
            if (away > least || !isDifferent(block)) continue;
            least = away;
            nearest = block;
        }
    if (!nearest) return {};
    return takeAll(*nearest);
}

std::optional<Vec2> Differences::takeAny() {
    for (int column = 0; column < columns; column++)
        for (int row = 0; row < rows; row++)
            if (isDifferent({column, row})) return takeAll({column, row});
    return {};
}

/// All blocks that hang together with this one are one difference.
Vec2 Differences::takeAll(Block from) {
    std::vector<Block> open{from};
    Vec2 sum;
    int count = 0;
    while (!open.empty()) {
        Block block = open.back();
        open.pop_back();
        if (!isDifferent(block)) continue;
        marks[size_t(block.row) * columns + block.column] = false;
        sum += block.middle();
        count++;
        for (int x : {-1, 0, 1})
            for (int y : {-1, 0, 1}) open.push_back({block.column + x, block.row + y});
    }
    return sum / float(count);
}

}  // namespace find_the_difference
