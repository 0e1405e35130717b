#pragma once
#include <deque>
#include <vector>

#include "engine/view/parts/Renderer.h"

namespace vobrk {

// A line through points around its object.
class LineRenderer : public Renderer {
public:
    std::vector<Vector2> points;
    float startWidth = 0.1f;
    float endWidth = 0.1f;
    Color endColor;  // `color` is the one at the start

    void Draw(SpriteBatch& batch, const Affine& place) override;
    std::string Describe() const override;

protected:
    // points, startWidth, endWidth, endColor
    void ReadFields(FieldReader& reader) override;
};

// A line that its object leaves behind; it fades towards where it was `seconds` ago.
class TrailRenderer : public Renderer {
public:
    float seconds = 0.3f;
    float width = 0.3f;

    void Clear() { trail.clear(); }  // for an object that is used again elsewhere

    void Draw(SpriteBatch& batch, const Affine& place) override;
    std::string Describe() const override { return "trail"; }

protected:
    // seconds, width
    void ReadFields(FieldReader& reader) override;
    void OnDisable() override {
        Renderer::OnDisable();
        Clear();
    }

private:
    void LateUpdate() override;

    struct Step {
        Vector2 place;
        double time;
    };
    std::deque<Step> trail;
};

}  // namespace vobrk
