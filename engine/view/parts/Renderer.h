#pragma once
#include <string>

#include "engine/view/SpriteBatch.h"
#include "engine/view/parts/SortingLayers.h"
#include "engine/world/Component.h"

namespace vobrk {

// A part of a scene object that is seen.
class Renderer : public Component {
public:
    int sortingLayer = SortingLayers::Default();
    int sortingOrder = 0;
    Color color;

    // `place` is the object's.
    virtual void Draw(SpriteBatch& batch, const Affine& place) = 0;
    // What it shows, in words: for tests and for people without a screen.
    virtual std::string Describe() const = 0;

protected:
    // layer, order, color
    void ReadFields(FieldReader& reader) override;
    DrawOrder Order() const { return {static_cast<uint8_t>(sortingLayer), sortingOrder}; }
};

}  // namespace vobrk
