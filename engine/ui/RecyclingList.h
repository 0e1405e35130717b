#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/ui/ScrollRect.h"

namespace vobrk {

// A long list that has rows only for what is in view and uses them again when they leave
// it. Rows may come from several item templates, each with its own size; a line is as high
// as its highest item.
class RecyclingList : public ScrollRect {
public:
    // Answers the filled item for an index, which it takes from the list by its template's name.
    using Provider = std::function<Widget*(RecyclingList& list, int index)>;

    int columns = 1;
    Vector2 spacing;

    void SetItemCount(int newCount, Provider newProvider, bool resetScroll = true);
    void RefreshShown();  // asks again for every item in view
    void GoTo(int index);
    Widget* ShownItem(int index) const;  // none when it is out of view

    // For the provider: a free item like the content's child of this name, which itself stays hidden.
    Widget* NewItem(const std::string& templateName);

protected:
    void ReadFields(FieldReader& reader) override;
    void Arrange() override;

private:
    struct Item {
        int index;
        Ref<Widget> widget;
        std::string templateName;
    };
    void Ask(int index);
    int Lines() const { return (count + columns - 1) / columns; }
    int LineAt(float y) const;
    void MeasureFrom(int line);
    void ShowLine(int line);
    void TakeBack(int firstLine, int lastLine);

    Provider provider;
    int count = 0;
    std::vector<Item> shown, spare;
    Ref<Widget> taken;  // the item handed out last, and its template
    std::string takenFrom;
    std::vector<float> heights;  // of each line: as made, or a guess
    std::vector<float> tops;     // one more than there are lines
    bool knowsHeight = false;
};

}  // namespace vobrk
