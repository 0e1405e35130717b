#include <benchmark/benchmark.h>

#include "engine/view/SpriteBatch.h"
#include "game/panels/profile/MailNotification.h"
#include "tests/game/account/AccountFixture.h"

namespace vobrk {
namespace {

// A long list in a panel of the account: 300 letters. Without its pictures, which the town has by then.
struct Letters : AccountFixture {
    Letters() {
        SetUp();
        for (int i = 1; i <= 300; i++) {
            S2C_MailData& letter = user->mailDataList.emplace_back();
            letter.mailId = i;
            letter.title = Text("Letter {0}", i);
            letter.type = i % 2;
            letter.itemData.typeArray = {0, 40};
            letter.itemData.numArray = {i, i};
        }
        hand.Wait(0.1);
    }
    ~Letters() override { TearDown(); }
    void TestBody() override {}
    using AccountFixture::hand;

    // Until all of it is ready for the screen.
    static void Frame() {
        World::Frame(1.0 / 60);
        Ui::Arrange(Widget::DesignSize);
        SpriteBatch batch;
        Ui::Draw(batch);
    }
};

void BM_OpenFirst(benchmark::State& state) {
    Letters letters;
    for (auto _ : state) {
        UIPanelManager::ShowPanel("MailNotification");
        Letters::Frame();
    }
}
BENCHMARK(BM_OpenFirst)->Unit(benchmark::kMillisecond)->Iterations(1);

void BM_OpenAgain(benchmark::State& state) {
    Letters letters;
    for (auto _ : state) {
        state.PauseTiming();
        UIPanelManager::ShowPanel("MailNotification");
        Letters::Frame();
        letters.hand.Wait(0.5);
        UIPanelManager::HidePanel("MailNotification");
        letters.hand.Wait(0.5);
        state.ResumeTiming();
        UIPanelManager::ShowPanel("MailNotification");
        Letters::Frame();
    }
}
BENCHMARK(BM_OpenAgain)->Unit(benchmark::kMillisecond)->Iterations(20);

// A frame of it, with two new rows in each.
void BM_Scroll(benchmark::State& state) {
    Letters letters;
    UIPanelManager::ShowPanel("MailNotification");
    letters.hand.Wait(0.5);
    auto& list = *UIPanelManager::GetPanel<MailNotification>()->mailScrollRect;
    float place = 1;
    for (auto _ : state) {
        place = place < 0.01f ? 1 : place - 2 / 300.0f;
        list.SetNormalizedPosition({0, place});
        Letters::Frame();
    }
}
BENCHMARK(BM_Scroll)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace vobrk
