#include "game/ui/console/GuiConsole.h"

#include "engine/world/World.h"

namespace vobrk {

namespace {

Color ColorOf(Log::Level type) {
    switch (type) {
        case Log::Level::Error:
            return {1, 0, 0};
        case Log::Level::Warning:
            return {1, 0.92f, 0.016f};
        default:
            return {};
    }
}

}  // namespace

SceneObject* GuiConsole::MakeWindow() {
    SceneObject* object = World::Instantiate("^^GuiConsole.prefab");
    World::KeepAcrossScenes(object);
    return object;
}

void GuiConsole::Awake() {
    BindElements(Owner());
    Show(false);
    titleBar->catchesPointer = true;
    titleBar->onDrag.Add(Listener<PointerEvent>(
        [this](PointerEvent drag) { window->anchoredPosition = window->anchoredPosition + drag.moved; }));
    closeBtn->AddClick([this] { Show(false); });
    clearBtn->AddClick([this] { ClearLog(); });
    collapseToggle->onValueChanged.Add(Listener<bool>([this](bool) { isChanged = true; }));
}

void GuiConsole::HandleLog(Line message, std::vector<Line> detailMessages) {
    logs.push_back(std::make_shared<Entry>(Entry{std::move(message), std::move(detailMessages)}));
    if (logs.size() > queueCapacity) logs.pop_front();
    isChanged = true;
}

void GuiConsole::ClearLog() {
    logs.clear();
    isChanged = true;
}

void GuiConsole::Update() {
    if (!IsShown() || !std::exchange(isChanged, false)) return;
    shown.clear();
    std::string_view last;
    for (auto& entry : logs) {
        if (collapseToggle->IsOn() && entry->message.text == last) continue;
        last = entry->message.text;
        shown.push_back({entry, -1});
        const int details = entry->isShowDetail ? static_cast<int>(entry->detailMessages.size()) : 0;
        for (int i = 0; i < details; i++) shown.push_back({entry, i});
    }
    // If the end of the list was in view, new lines stay in view.
    const bool isAtEnd =
        logList->Content()->Size().y <= logList->Size().y || logList->NormalizedPosition().y == 0;
    logList.Fill(static_cast<int>(shown.size()), [this](Row& row, int index) { Fill(row, shown[index]); });
    if (isAtEnd) logList->SetNormalizedPosition({0, 0});
}

void GuiConsole::Fill(Row& row, const Shown& shown) {
    Entry& entry = *shown.entry;
    const bool isMessage = shown.detail < 0;
    const Line& line = isMessage ? entry.message : entry.detailMessages[shown.detail];
    row.detailBtn->SetActive(isMessage && !entry.detailMessages.empty());
    row.detailBtn->text = entry.isShowDetail ? "收起" : "展开";
    row.detailBtn->SetClick([this, entry = shown.entry] {
        entry->isShowDetail = !entry->isShowDetail;
        isChanged = true;
    });
    Label& label = *row.messageText;
    label.style.isRich = false;
    label.text = line.text;
    label.textColor = ColorOf(line.type);
    label.sizeDelta.y = label.PreferredHeight();
    row.Root()->GetComponent<Widget>()->sizeDelta.y = std::max(label.sizeDelta.y, 28.0f);
}

}  // namespace vobrk
