#include "game/panels/kit/TaskRow.h"

#include <algorithm>

namespace vobrk {

void TaskRow::Show(const std::string& name, int num, int needed, RewardState state, std::function<void()> go,
                   std::function<void()> claim) {
    const int most = std::max(1, needed), done = std::clamp(num, 0, most);
    nameText->text = name;
    progress->SetValue(static_cast<float>(done) / static_cast<float>(most));
    progressText->text = Text("{0}/{1}", done, most);
    reward.Show({});
    gotoBtn->SetActive(state == RewardState::Short && go);
    getBtn->SetActive(state == RewardState::Ready);
    getObj->SetActive(state == RewardState::Taken);
    Root()->GetComponent<Widget>()->alpha = state == RewardState::Taken ? 0.6f : 1;
    gotoBtn->SetClick(std::move(go));
    getBtn->SetClick(std::move(claim));
}

RewardState StateOf(const S2C_DailyTaskData& task) {
    return task.isReceive ? RewardState::Taken : task.isFinish ? RewardState::Ready : RewardState::Short;
}

void SortByState(std::vector<S2C_DailyTaskData>& tasks) {
    std::ranges::stable_sort(tasks, {}, [](auto& task) {
        constexpr int places[] = {1, 0, 2};  // of short, ready, taken
        return places[static_cast<int>(StateOf(task))];
    });
}

}  // namespace vobrk
