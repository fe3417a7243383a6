#pragma once
#include <optional>
#include <vector>

/// Finds room for rectangles in a square, and takes them back. They stand side by side on shelves.
class Shelves {
public:
    explicit Shelves(int side) : side(side) {}
    struct Spot {
        int x = 0, y = 0;
    };
    std::optional<Spot> take(int width, int height);
    void giveBack(Spot spot);
    bool isEmpty() const { return shelves.empty(); }

private:
    struct Box {
        int x, width;
        bool isTaken;
    };
    struct Shelf {
        int y, height;
        std::vector<Box> boxes;
        bool isFree() const { return boxes.size() == 1 && !boxes[0].isTaken; }
    };
    Spot put(Shelf& shelf, size_t box, int width);

    int side;
    std::vector<Shelf> shelves;
};
