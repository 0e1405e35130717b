#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/ui/Widget.h"

namespace vobrk {

// A flip-book: shows its sprites one after another on its object's widget.
class AutoChangeImageSprite : public Component {
public:
    std::vector<std::shared_ptr<const Sprite>> spriteList;
    float timeEachSprite = 0.03f;

protected:
    void ReadFields(FieldReader& reader) override;  // sprites ("atlas/name"), timeEachSprite
    void OnEnable() override;

private:
    void Update() override;
    void ShowNext();

    size_t curIndex = 0;
    double nextChangeTime = 0;
};

// Makes atlases known before anything asks for their sprites.
class AutoLoadAtlas : public Component {
public:
    std::vector<std::string> atlasPath;  // addresses
    std::vector<int> keepCache;          // 1: until the program ends; may be shorter

protected:
    void ReadFields(FieldReader& reader) override;
    void Awake() override;
};

// Shows a whole picture file on its object's widget, and holds it only while switched on.
class AutoLoadBigPicture : public Component {
public:
    std::string loadPath;

protected:
    void ReadFields(FieldReader& reader) override;
    void OnEnable() override;
    void OnDisable() override;
};

}  // namespace vobrk
