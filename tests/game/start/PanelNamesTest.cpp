#include <gmock/gmock.h>

#include <array>
#include <filesystem>
#include <set>

#include "engine/base/ReadFile.h"
#include "engine/base/Text.h"
#include "game/ui/PanelClass.h"

using namespace vobrk;

namespace {

// What looks like a panel's name and is something else: rules, messages of talks, templates, methods.
const std::set<std::string_view> others = {"BaseConfirmNotification",
                                           "BaseInputFieldConfirmNotification",
                                           "BaseNotification",
                                           "DailyTaskNotification",
                                           "DeepDarkNotification",
                                           "EchoDreamNotification",
                                           "IDBNotification",
                                           "InviteNotification",
                                           "WeeklyActivityNotification",
                                           "BlackNotification",
                                           "FactorShop"};

bool IsName(std::string_view text) {
    return !text.empty() && std::ranges::all_of(text, [](unsigned char c) { return std::isalnum(c); });
}

// A text of the source at `place` is a panel's name if it is called like one, or given to what opens them.
bool IsOfPanel(std::string_view source, size_t place, std::string_view name) {
    if (name.ends_with("Notification") || name.ends_with("Notificaion")) return true;
    const std::string_view before = source.substr(0, place - 1);
    const size_t begin = before.find_last_of(";\"{}") + 1;
    return std::ranges::any_of(std::array{"ShowPanel(", "HidePanel(", "InvokePanelMethod(", "Opens("},
                               [&](const char* call) { return before.find(call, begin) != before.npos; });
}

// A misspelled one leads nowhere, and nobody hears of it.
TEST(PanelNamesTest, EachLeadsToAPanel) {
    std::string faults;
    for (auto& file : std::filesystem::recursive_directory_iterator("game")) {
        const std::string source = file.is_regular_file() ? ReadFile(file.path()).value_or("") : "";
        for (std::string_view line : Split(source, '\n')) {
            line = line.substr(0, line.find("//"));
            for (size_t open = line.find('"'); open != line.npos;) {
                const size_t close = line.find('"', open + 1);
                if (close == line.npos) break;
                const std::string_view name = line.substr(open + 1, close - open - 1);
                if (IsName(name) && IsOfPanel(line, open + 1, name) && !others.contains(name) &&
                    !PanelInfo::All().contains(std::string(name)))
                    faults += Text("{0}: no panel is called {1}\n", file.path().string(), name);
                open = line.find('"', close + 1);
            }
        }
    }
    EXPECT_EQ(faults, "");
}

}  // namespace
