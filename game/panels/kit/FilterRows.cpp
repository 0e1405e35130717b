#include "game/panels/kit/FilterRows.h"

#include "engine/base/Kinds.h"
#include "game/core/TextUtils.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<FilterRows> registered;
}

void FilterRows::Awake() {
    BaseSubPanel::Awake();
    resetBtn->SetClick([this] {
        for (int i = 0; i < question.Count(); i++) question[i].tabs.ShowSelected(0);
        if (onChange) onChange();
    });
}

void FilterRows::Set(const std::vector<Question>& questions) {
    question.Fill(questions, [this](Row& row, const Question& one, int) {
        row.questionText->text = Utils::GetTranslationSafely(one.name);
        std::vector<Widget*> buttons;
        row.choice.Fill(one.choices, [&](Row::Choice& choice, const std::string& name, int) {
            choice.choiceText->text = Utils::GetTranslationSafely(name);
            buttons.push_back(choice.Root()->GetComponent<Widget>());
        });
        row.tabs.SetButtons(buttons);
        row.tabs.ShowSelected(0);
        row.tabs.onSelect = [this](int) {
            if (onChange) onChange();
        };
    });
}

}  // namespace vobrk
