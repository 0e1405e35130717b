#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "game/ui/dialogs/InputFieldNotification.h"

namespace vobrk {

class MyRoleData;
class Notification;

// Shortcuts to the common dialogs, each from its template. Requests that come while a
// warning, a confirm or a multi-button dialog is up wait for it.
class UINotificationUtil {
public:
    static constexpr const char* LabelNotificationPath = "^^LabelNotification.prefab";
    static constexpr const char* BaseNotificationPath = "^^BaseNotification.prefab";
    static constexpr const char* BaseConfirmNotificationPath = "^^BaseConfirmNotification.prefab";
    static constexpr const char* BaseInputFieldConfirmNotificationPath =
        "^^BaseInputFieldConfirmNotification.prefab";
    static constexpr const char* NameInputFieldConfirmNotification =
        "^^NameInputFieldConfirmNotification.prefab";
    static constexpr const char* MultiButtonNotification = "^^MultiButtonNotification.prefab";
    static constexpr const char* BaseSelectListNotificationPath = "^^BaseSelectListNotification.prefab";

    // Shows it even while the lockstep runs ticks that it missed; UIPanelManager::ShowToast doesn't.
    static void ShowToast(const std::string& str, const std::string& sprite1Path = "",
                          const std::string& sprite2Path = "");

    static void ShowWarningNotification(const std::string& title, const std::string& message,
                                        bool canClickHide = true, bool cannotHide = false,
                                        std::function<void()> clickAction = {});

    static void ShowBaseConfirmNotification(const std::string& title, const std::string& content,
                                            std::function<void()> onDone, std::function<void()> onCancel = {},
                                            const std::string& confirmText = "");
    // Asks "Costs 50 diamonds": `moneyType` 0 is diamonds, 39 vouchers, anything else new-year money.
    static void ShowBaseConfirmNotification(int moneyType, int costMoney, std::function<void()> onDone,
                                            std::function<void()> onCancel = {});

    // Asks for a line of text.
    static void ShowBaseInputFieldIntConfirmNotificaition(
        const std::string& title, std::function<void(const std::string& text)> onConfirm,
        std::function<void()> onCancel = {}, const InputFieldNotification::Options& options = {});
    // Asks a new player for a name and, perhaps, the code of an invitation.
    static void ShowNameInputFieldIntConfirmNotificaition(
        const std::string& title,
        std::function<void(const std::string& name, const std::string& inviteCode)> onConfirm,
        std::function<void()> onCancel, const InputFieldNotification::Options& options);

    static void ShowMultiButtonNotification(const std::string& title, const std::string& content,
                                            std::function<void(int)> onDone, int btnLength,
                                            std::function<void()> onCancel,
                                            std::vector<std::string> confirmText);

    // Offers texts to choose from. With INT32_MIN as `maxSelectNum`, any number of them can be chosen. The
    // caller hides the list.
    using Choice = std::vector<int>;
    static void ShowBaseSelectArrayNotification(const std::vector<std::string>& dataList,
                                                const Choice& selectArray, int maxSelectNum,
                                                std::function<void(const Choice&)> onConfirmOKAction,
                                                std::function<void(const Choice&)> onConfirmNoOkAction,
                                                std::function<void(const Choice&)> onCancelAction);

    // Opens the character panel for this role, which the panel changes. -1 as `showPanel` opens the last tab.
    static void ShowNewCharacterNotification(std::shared_ptr<MyRoleData> myRoledata, bool isEditor,
                                             int showPanel, std::function<void()> onClose);

    static void ShowConsoleNotification();  // the game's log
    static void ShowDebugLabelNotification(const std::string& title, const std::string& message);

    // Hides the dialog made from this template. It is kept for the next time.
    static void HideNotification(const std::string& path);

    // The dialog made from this template: the first kind lives as long as the game, the second until the
    // scene changes.
    static Notification* GetFromKeepCacheDic(const std::string& path);
    static Notification* GetFromSceneDic(const std::string& path);

private:
    struct State;
    static State& TheState();
};

}  // namespace vobrk
