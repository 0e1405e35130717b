#pragma once
#include <string>
#include <vector>

#include "engine/ui/Slider.h"

namespace vobrk {

// The parts of one row of an open dropdown.
struct MyDropdownItem {
    Ref<Label> text;
    Ref<Image> image;
    Ref<Widget> rectTransform;
    Ref<Toggle> toggle;
};

// Shows the chosen one of its options; a click opens the list of all, and one beside the
// list closes it.
class MyDropdown : public Widget {
public:
    struct OptionData {
        std::string text;
        std::shared_ptr<const Sprite> image;
    };

    MyDropdown();

    std::vector<OptionData> options;
    Listeners onValueChanged;  // int

    int Value() const { return value; }
    void SetValue(int index);
    void SetValueWithoutNotify(int index);
    void RefreshShownValue();  // after a change of the options

    void Show();
    void Hide();
    bool IsOpen() const { return static_cast<bool>(blocker); }

    // Raised when the list and its parts come and go. The blocker covers everything behind the list.
    Listeners onCreateDropdownList, onDestroyDropdownList;  // SceneObject*
    Listeners onCreateItem, onDestroyItem;                  // MyDropdownItem
    Listeners onCreateBlocker, onDestroyBlocker;            // SceneObject*

protected:
    void ReadFields(FieldReader& reader) override;
    void Awake() override;
    void OnDisable() override { Hide(); }
    void Draw(SpriteBatch& batch, const Affine& place, float alpha, DrawOrder order) override;

private:
    MyDropdownItem CreateItem(SceneObject& content, int index);

    int value = 0;
    Ref<SceneObject> blocker, list;
    std::vector<MyDropdownItem> items;
};

}  // namespace vobrk
