#pragma once
#include <vector>

namespace vobrk {

// Cards that cover a picture, counted row by row. A line of them wins a box once all its cards are turned.
// These are the lines, by box.
struct CardLines : std::vector<std::vector<int>> {
    int side = 0;  // cards in a row

    static CardLines OfFlipCards() {  // the columns, the diagonal, the rows
        CardLines lines(4);
        for (int column = 0; column < 4; column++) lines.Add(column, 4);
        lines.Add(0, 5);
        for (int row = 0; row < 4; row++) lines.Add(row * 4, 1);
        return lines;
    }
    static CardLines OfPicture() {  // the rows, the diagonal, the columns from the last one
        CardLines lines(5);
        for (int row = 0; row < 5; row++) lines.Add(row * 5, 1);
        lines.Add(0, 6);
        for (int column = 4; column >= 0; column--) lines.Add(column, 5);
        return lines;
    }

private:
    explicit CardLines(int side) : side(side) {}
    void Add(int first, int step) {
        std::vector<int>& line = emplace_back();
        for (int i = 0; i < side; i++) line.push_back(first + i * step);
    }
};

}  // namespace vobrk
