#pragma once
#include "engine/view/TextLayout.h"
#include "engine/view/parts/Renderer.h"

namespace vobrk {

// A text that stands in the scene, around its object's place.
class TextRenderer : public Renderer {
public:
    TextRenderer() { style.size = 0.5f; }

    std::string text;
    TextStyle style;

    void Draw(SpriteBatch& batch, const Affine& place) override;
    std::string Describe() const override { return "\"" + text + "\""; }

protected:
    // text, size, width, outline, rich
    void ReadFields(FieldReader& reader) override;

private:
    TextLayout layout;
    std::string laidOut;  // what `layout` was made for
    TextStyle laidOutStyle;
};

}  // namespace vobrk
