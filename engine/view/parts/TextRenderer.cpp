#include "engine/view/parts/TextRenderer.h"

#include "engine/base/Kinds.h"
#include "engine/world/FieldReader.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<TextRenderer> registered;
}

void TextRenderer::Draw(SpriteBatch& batch, const Affine& place) {
    style.SetSharpness(batch.PixelsPerUnit(place));
    if (laidOut != text || !(laidOutStyle == style)) {
        layout = LayOutText(text, style);
        laidOut = text;
        laidOutStyle = style;
    }
    float width = style.width > 0 ? style.width : layout.size.x;
    batch.Add(layout, place * Affine::Of({-width / 2, layout.size.y / 2}, 0), Shaded(color), Order());
}

void TextRenderer::ReadFields(FieldReader& reader) {
    Renderer::ReadFields(reader);
    reader.Read("text", text);
    reader.Read("size", style.size);
    reader.Read("width", style.width);
    reader.Read("outline", style.outline);
    reader.Read("rich", style.isRich);
    if (style.width > 0) style.align = TextAlign::Center;
}

}  // namespace vobrk
