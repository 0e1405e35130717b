#include "game/boot/Driver.h"

#include "engine/assets/Localisation.h"
#include "engine/base/Kept.h"
#include "engine/base/Kinds.h"
#include "engine/base/MainThread.h"
#include "engine/base/Routine.h"
#include "engine/platform/SaveFiles.h"
#include "engine/platform/SettingsStore.h"
#include "engine/platform/WebSender.h"
#include "engine/view/parts/Stage.h"
#include "engine/world/World.h"
#include "game/boot/DriverConfirmNotification.h"
#include "game/boot/EventAddress.h"
#include "game/boot/PatchOperation.h"
#include "game/boot/PrivacyPolicyPanel.h"
#include "game/core/BuildSetting.h"
#include "game/core/TextUtils.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<Driver> registered;

constexpr const char* languageKey = "Language";

// A log server that is down must hold up nothing else.
Kept<WebSender> reports{Lifetime::Process};

// Tells the operator of errors until the game itself does.
class ErrorReport {
public:
    ErrorReport() : hook(Log::AddHook(DriverLogError)) {}
    ~ErrorReport() { Log::RemoveHook(hook); }

private:
    static void DriverLogError(Log::Level level, const std::string& line) {
        if (level != Log::Level::Error) return;
        MainThread::Post([line] { reports->Send({.url = EventAddress(1, "null", {line, ""})}, {}); });
    }
    const int hook;
};

}  // namespace

std::string Driver::ChosenLanguage() {
    const auto chosen = SettingsStore::Default().Get<std::string>(languageKey, "");
    return chosen.empty() ? BuildSetting::Get("Language") : chosen;
}
void Driver::ChooseLanguage(const std::string& language) {
    SettingsStore::Default().Set(languageKey, language);
    SettingsStore::Default().Save();
}

bool Driver::HasOwnFolder() {
    static Kept<std::shared_ptr<void>> folder{Lifetime::Process};
    if (!*folder) *folder = SaveFiles::Lock("game.lock");
    return *folder != nullptr;
}

// The texts of this scene ask for the player's consent, so the language is set before they are read.
Driver::Driver() { Localisation::SetLanguage(ChosenLanguage()); }

Routine Driver::Boot() {
    if (!HasOwnFolder()) {
        PrivacyPolicyPanel::Instance()->Owner()->SetActive(false);
        DriverConfirmNotification::Instance()->ShowBaseConfirmNotification(
            Utils::GetTranslationSafely("提示"), Utils::GetTranslationSafely("游戏已经打开"), &Stage::Close,
            Utils::GetTranslationSafely("确定"), "", {}, false);
        co_return;
    }
    co_await [] { return PrivacyPolicyPanel::Instance()->IsAgree(); };
    ErrorReport report;
    PatchOperation patch("DefaultPackage");
    co_await patch.Run();
    co_await NextFrame();
    World::Create("GameStart")->AddComponent("GameStart");
}

}  // namespace vobrk
