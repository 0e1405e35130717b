#include "game/ui/dialogs/UINotificationUtil.h"

#include "engine/base/Kept.h"
#include "engine/world/SceneLoader.h"
#include "game/core/TextUtils.h"
#include "game/ui/ScrollRectSelectInit.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/console/GuiConsole.h"
#include "game/ui/dialogs/ConfirmNotification.h"
#include "game/ui/dialogs/LabelNotification.h"
#include "game/ui/dialogs/WarningNotification.h"

namespace vobrk {

struct UINotificationUtil::State {
    State() {
        SceneLoader::On().beforeLoad.Add(Listener<>([this] {
            for (auto& [path, notification] : std::exchange(scene, {})) {
                if (notification) notification->Hide(true);
            }
        }));
    }
    std::map<std::string, Ref<Notification>> keep, scene;
};

namespace {

template <class Panel>
Panel& PanelOf(Notification* notification) {
    return dynamic_cast<Panel&>(*notification->customData);
}

}  // namespace

UINotificationUtil::State& UINotificationUtil::TheState() {
    static Kept<State> state{Lifetime::Process};
    return *state;
}

Notification* UINotificationUtil::GetFromKeepCacheDic(const std::string& path) {
    auto& cached = TheState().keep[path];
    if (!cached) cached = UIPanelManager::Create(path, true);
    return cached.Get();
}

Notification* UINotificationUtil::GetFromSceneDic(const std::string& path) {
    auto& cached = TheState().scene[path];
    if (!cached) cached = UIPanelManager::Create(path, false);
    return cached.Get();
}

void UINotificationUtil::HideNotification(const std::string& path) {
    for (auto* cache : {&TheState().scene, &TheState().keep}) {
        auto cached = cache->find(path);
        if (cached == cache->end()) continue;
        if (cached->second) cached->second->Hide();
        return;
    }
}

void UINotificationUtil::ShowToast(const std::string& str, const std::string& sprite1Path,
                                   const std::string& sprite2Path) {
    UIPanelManager::ShowPanel("ToastNotification", str, sprite1Path, sprite2Path);
}

void UINotificationUtil::ShowWarningNotification(const std::string& title, const std::string& message,
                                                 bool canClickHide, bool cannotHide,
                                                 std::function<void()> clickAction) {
    PanelOf<WarningNotification>(GetFromKeepCacheDic(BaseNotificationPath))
        .Show(title, message, canClickHide, cannotHide, std::move(clickAction));
}

void UINotificationUtil::ShowBaseConfirmNotification(const std::string& title, const std::string& content,
                                                     std::function<void()> onDone,
                                                     std::function<void()> onCancel,
                                                     const std::string& confirmText) {
    PanelOf<ConfirmNotification>(GetFromKeepCacheDic(BaseConfirmNotificationPath))
        .Show(title, content, std::move(onDone), std::move(onCancel), confirmText);
}

void UINotificationUtil::ShowBaseConfirmNotification(int moneyType, int costMoney,
                                                     std::function<void()> onDone,
                                                     std::function<void()> onCancel) {
    const char* term = moneyType == 0 ? "钻石耗费" : moneyType == 39 ? "代金券耗费" : "新春货币耗费";
    ShowBaseConfirmNotification(Utils::GetTranslationSafely("提示"), Utils::FormatTerm(term, costMoney),
                                std::move(onDone), std::move(onCancel));
}

void UINotificationUtil::ShowBaseSelectArrayNotification(
    const std::vector<std::string>& dataList, const Choice& selectArray, int maxSelectNum,
    std::function<void(const Choice&)> onConfirmOKAction,
    std::function<void(const Choice&)> onConfirmNoOkAction,
    std::function<void(const Choice&)> onCancelAction) {
    auto& list = PanelOf<ScrollRectSelectInit>(GetFromSceneDic(BaseSelectListNotificationPath));
    list.Show();
    list.shouldSelectMaxNum = maxSelectNum != INT32_MIN;
    list.maxSelectNum = maxSelectNum;
    list.onConfirmOKAction = std::move(onConfirmOKAction);
    list.onConfirmNoOkAction = std::move(onConfirmNoOkAction);
    list.onCancelAction = std::move(onCancelAction);
    list.itemInit = nullptr;
    list.dataArray = dataList;
    list.Refresh();
    list.SetSelectArray(selectArray);
}

void UINotificationUtil::ShowNewCharacterNotification(std::shared_ptr<MyRoleData> myRoledata, bool isEditor,
                                                      int showPanel, std::function<void()> onClose) {
    UIPanelManager::ShowPanel("NewCharacterNotification", myRoledata, isEditor, showPanel, onClose);
}

void UINotificationUtil::ShowConsoleNotification() { GuiConsole::Get<LogGuiConsole>()->Show(true); }

void UINotificationUtil::ShowDebugLabelNotification(const std::string& title, const std::string& message) {
    PanelOf<LabelNotification>(GetFromKeepCacheDic(LabelNotificationPath)).ShowWithParams(title, message);
}

void UINotificationUtil::ShowBaseInputFieldIntConfirmNotificaition(
    const std::string& title, std::function<void(const std::string&)> onConfirm,
    std::function<void()> onCancel, const InputFieldNotification::Options& options) {
    PanelOf<InputFieldNotification>(GetFromKeepCacheDic(BaseInputFieldConfirmNotificationPath))
        .Show(title, std::move(onConfirm), std::move(onCancel), options);
}

void UINotificationUtil::ShowNameInputFieldIntConfirmNotificaition(
    const std::string& title, std::function<void(const std::string&, const std::string&)> onConfirm,
    std::function<void()> onCancel, const InputFieldNotification::Options& options) {
    PanelOf<InputFieldNotification>(GetFromSceneDic(NameInputFieldConfirmNotification))
        .ShowName(title, std::move(onConfirm), std::move(onCancel), options);
}

void UINotificationUtil::ShowMultiButtonNotification(const std::string& title, const std::string& content,
                                                     std::function<void(int)> onDone, int btnLength,
                                                     std::function<void()> onCancel,
                                                     std::vector<std::string> confirmText) {
    PanelOf<MultiConfirmNotification>(GetFromSceneDic(MultiButtonNotification))
        .Show2(title, content, std::move(onDone), btnLength, std::move(onCancel), std::move(confirmText));
}

}  // namespace vobrk
