#include "game/account/runs/SaveFault.h"

#include "engine/base/Kept.h"
#include "engine/platform/SaveFiles.h"
#include "engine/platform/SettingsStore.h"
#include "game/core/TextUtils.h"
#include "game/ui/dialogs/UINotificationUtil.h"
#include "game/ui/dialogs/WarningNotification.h"

namespace vobrk::SaveFault {

namespace {

Kept<bool> isTold{Lifetime::Scene};

}  // namespace

void Warn() {
    std::string message = Utils::FormatTerm("无法保存到文件夹", SaveFiles::Root().string());
    if (WarningNotification::IsShown(message)) return;
    UINotificationUtil::ShowWarningNotification(Utils::GetTranslationSafely("提示"), message);
}

void WarnOnce() {
    if (!std::exchange(*isTold, true)) Warn();
}

void Init() {
    SettingsStore::onFailure = WarnOnce;
    SettingsStore::Default().Save();
}

}  // namespace vobrk::SaveFault
