#pragma once
#include "game/ui/SubPanel.h"
#include "game/ui/Tabs.h"

namespace vobrk {

// A popup with which players filter and sort a list. Each row is a question with several choices, of which
// one is chosen. The panel applies them to its list. Its layout is "^^FilterRows.prefab".
//     SubPanel<FilterRows> filter{*this, "filter"};
//     filter->Set({{"稀有度", {"全部", "传说"}}, {"排序", {"等级", "名字"}}});
//     filter->onChange = [this] { ShowCards(filter->Chosen(0), filter->Chosen(1)); };
class FilterRows : public BaseSubPanel {
public:
    struct Question {
        std::string name;  // terms
        std::vector<std::string> choices;
    };
    struct Row : Elements {
        struct Choice : Elements {
            EL(Label, choiceText);
        };
        EL(Label, questionText);
        Rows<Choice> choice{*this, "choice"};
        Tabs tabs;
    };
    Rows<Row> question{*this, "question"};
    EL(Button, resetBtn);
    EL(Button, closeBtn);
    std::function<void()> onChange;

    void Set(const std::vector<Question>& questions);
    int Chosen(int row) { return question[row].tabs.Selected(); }

protected:
    void Awake() override;
};

}  // namespace vobrk
