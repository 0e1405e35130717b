#include <benchmark/benchmark.h>

#include "engine/assets/AssetPackage.h"
#include "engine/ui/Ui.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {
namespace {

struct LargeNotification : BaseUIPanel {
    Numbered<Button> menuBtn{*this, "menuBtn", 40};
    Numbered<Label> numberText{*this, "numberText", 20};
    Numbered<Image> icon{*this, "icon", 20};
};
struct PlacedNotification : LargeNotification {};

const PanelClass<LargeNotification> large;
const PanelClass<PlacedNotification> placed;

// The same elements as a layout file has them.
std::string Layout() {
    std::string kids;
    auto add = [&](const char* kind, const char* name, int count) {
        for (int i = 1; i <= count; i++) {
            kids += Text(
                R"({0}{{"n": "{1}{2}", "parts": [["{3}", {{"rect": [{4}, {5}, 120, 40], "text": "{2}"}}]]}})",
                kids.empty() ? "" : ",", name, i, kind, i % 10 * 125, i / 10 * 45);
        }
    };
    add("Button", "menuBtn", 40);
    add("Label", "numberText", 20);
    add("Image", "icon", 20);
    return R"({"parts": ["Box", "Notification", "PlacedNotification"], "kids": [)" + kids + "]}";
}

// From the call that opens it to where all of its 80 elements lie.
void OpenPanel(benchmark::State& state, const char* name) {
    AssetPackage::Default().AddFolder("content");
    AssetPackage::Default().AddMade("^^PlacedNotification.prefab", [] {
        return std::make_shared<Template>("PlacedNotification", Layout());
    });
    UIPanelManager::Init();
    for (auto _ : state) {
        UIPanelManager::ShowPanel(name);
        Ui::Arrange({1280, 720});
        state.PauseTiming();
        World::DestroyNow(UIPanelManager::GetPanel(name)->Owner());
        World::Frame(0.016);
        state.ResumeTiming();
    }
    World::Quit();
    AssetPackage::Default().Clear();
}
BENCHMARK_CAPTURE(OpenPanel, withoutLayout, "LargeNotification")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenPanel, withLayout, "PlacedNotification")->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace vobrk
