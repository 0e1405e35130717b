#pragma once
#include <gtest/gtest.h>

#include "engine/ui/Canvas.h"
#include "engine/world/World.h"

namespace vobrk {

// Widgets made by hand, on a canvas of their own.
class WidgetFixture : public testing::Test {
protected:
    void TearDown() override { World::Quit(); }

    template <class T>
    T* Make(std::string name, float x, float y, float width, float height, SceneObject* parent = nullptr) {
        T* widget =
            World::Create(std::move(name), parent ? parent : Canvas::Master().Owner())->AddComponent<T>();
        widget->SetRect(x, y, width, height);
        return widget;
    }
};

}  // namespace vobrk
