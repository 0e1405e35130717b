#pragma once
#include <memory>

#include "engine/assets/AssetPackage.h"
#include "engine/view/Picture.h"

namespace vobrk {

// Pixels that sprites and letters are cut from. A screen makes its own copy when it first draws them.
class Sheet : public Asset {
public:
    explicit Sheet(Picture picture) : picture(std::move(picture)) {}

    int Width() const { return picture.Width(); }
    int Height() const { return picture.Height(); }
    const Picture& Pixels() const { return picture; }

    bool isNearest = false;  // shown larger, its pixels stay sharp squares

    // The same pixels without their colours, or all white: made when first asked for.
    Sheet& Grey();
    Sheet& White();

    // Letters are added as texts need them.
    void Write(int x, int y, const Picture& part);

private:
    friend class Screen;
    Picture picture;
    std::unique_ptr<Sheet> grey, white;
    std::shared_ptr<void> uploaded;
    int changedFrom = 0;  // rows that the screen's copy lacks
    int changedTo = 0;
};

}  // namespace vobrk
