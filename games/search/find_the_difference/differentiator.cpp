#include "games/search/find_the_difference/differentiator.h"

#include <array>

#include "engine/log.h"
#include "games/search/find_the_difference/find_the_difference.h"

namespace find_the_difference {

namespace {

using Channels = std::array<float, 3>;

Channels meanAround(const Texture& image, int x, int y, int side) {
    Channels sum{};
    auto pixels = image.pixels();
    for (int row = y - side / 2; row < y - side / 2 + side; row++)
        for (int column = x - side / 2; column < x - side / 2 + side; column++) {
            const Pixel& pixel = pixels[size_t(row) * image.width() + column];
            sum[0] += pixel.r;
            sum[1] += pixel.g;
            sum[2] += pixel.b;
        }
    for (float& channel : sum) channel /= 255.f * side * side;
    return sum;
}

bool matchColour(const Channels& one, const Channels& other, float tolerance) {
    for (size_t i = 0; i < one.size(); i++)
        if (one[i] < other[i] - tolerance || one[i] > other[i] + tolerance) return false;
    return true;
}

}  // namespace

void Differentiator::compareImage() {
    if (image1.width() != image2.width() || image1.height() != image2.height())
        return log("The images are not of same resolution!");
    width = image1.width();
    height = image1.height();
    mismatch.assign(size_t(width) * height, false);
    for (int x = subsquare / 2; x < width - subsquare / 2; x += subsquare)
        for (int y = subsquare / 2; y < height - subsquare / 2; y += subsquare)
            if (!matchColour(meanAround(image1, x, y, subsquare), meanAround(image2, x, y, subsquare), colourTolerance))
                markAround(x, y);
}

void Differentiator::markAround(int x, int y) {
    for (int i = x - expandMisMatch * subsquare; i <= x + expandMisMatch * subsquare; i += subsquare)
        for (int j = y - expandMisMatch * subsquare; j <= y + expandMisMatch * subsquare; j += subsquare)
            if (isInside(i, j)) mismatch[size_t(j) * width + i] = true;
}

void Differentiator::searchNearestMisMatch(int touchX, int touchY, int reach) {
    int least = reach * reach + 1, foundX = 0, foundY = 0;
    for (int x = touchX - reach; x <= touchX + reach; x++)
        for (int y = touchY - reach; y <= touchY + reach; y++) {
            int away = (x - touchX) * (x - touchX) + (y - touchY) * (y - touchY);
            if (away >= least || !isMismatch(x, y)) continue;
            least = away;
            foundX = x;
            foundY = y;
        }
    if (least <= reach * reach) return startFloodFill(foundX, foundY);
    differenceImages->spawnCircles(touchX, touchY, false);
    differenceImages->updateLivesHeart(-1);
}

void Differentiator::searchMismatchForHint() {
    for (int x = subsquare / 2; x < width; x += subsquare)
        for (int y = subsquare / 2; y < height; y += subsquare)
            if (isMismatch(x, y)) return startFloodFill(x, y);
}

std::optional<Vec2> Differentiator::firstDifference() const {
    constexpr int reach = 90;  // no difference is larger, and none so near to another
    for (int x = subsquare / 2; x < width; x += subsquare)
        for (int y = subsquare / 2; y < height; y += subsquare) {
            if (!isMismatch(x, y)) continue;
            Vec2 sum;
            int count = 0;
            for (int i = x; i < x + reach; i += subsquare)
                for (int j = y - reach / 2 / subsquare * subsquare; j < y + reach; j += subsquare)
                    if (isMismatch(i, j)) {
                        sum += Vec2{float(i), float(j)};
                        count++;
                    }
            return sum / float(count);
        }
    return {};
}

/// Takes away all marks that hang together with this one; they are one difference.
void Differentiator::startFloodFill(int seedX, int seedY) {
    struct Cell {
        int x, y;
    };
    std::vector<Cell> open{{seedX, seedY}};
    float sumX = 0, sumY = 0;
    int count = 0, minX = seedX, maxX = seedX, minY = seedY, maxY = seedY;
    while (!open.empty()) {
        auto [x, y] = open.back();
        open.pop_back();
        if (!isMismatch(x, y)) continue;
        mismatch[size_t(y) * width + x] = false;
        sumX += float(x);
        sumY += float(y);
        count++;
        minX = std::min(minX, x);
        maxX = std::max(maxX, x);
        minY = std::min(minY, y);
        maxY = std::max(maxY, y);
        for (int i : {-subsquare, 0, subsquare})
            for (int j : {-subsquare, 0, subsquare}) open.push_back({x + i, y + j});
    }
    circle.push_back({(maxX - minX + maxY - minY) / 2, int(sumX / float(count)), int(sumY / float(count))});
    differenceImages->spawnCircles(circle.back().centreX, circle.back().centreY, true);
    differenceImages->updateProgressBar(1);
}

}  // namespace find_the_difference
