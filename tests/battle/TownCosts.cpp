#include "tests/battle/TownCosts.h"

#include "tests/battle/ScreenCosts.h"
#include "tests/game/PlayedGame.h"

using namespace vobrk;

namespace {

class Town : public PlayedGame {
public:
    void Measure() {
        const double before = ProcessorTime(CLOCK_PROCESS_CPUTIME_ID);
        SetUp();
        if (EntersTown()) {
            Print("start to the town", (ProcessorTime(CLOCK_PROCESS_CPUTIME_ID) - before) / 1000, "s",
                  "  (0.25)");
            Stage::Open(Screen::InMemory(1280, 720));
            Ui::Open();
            Watch("in the town");
            UIPanelManager::ShowPanel("NewPetsNotification");
            hand.Wait(1);
            Watch("under a full page");
        }
        TearDown();
    }
    void TestBody() override {}

private:
    // Includes the sounds, which other tests switch off.
    std::unique_ptr<Link> MakeLink() override {
        AudioClipManager::soundPlayer = sounds;
        return PlayedGame::MakeLink();
    }
    void Watch(const char* where) {
        std::printf("%s:\n", where);
        for (int i = 0; i < 60; i++) World::Frame(1.0 / 60);  // until the pictures are unpacked
        ScreenCosts costs;
        for (int i = 0; i < 60; i++) costs.Frame([] { World::Frame(1.0 / 60); });
        costs.Print();
    }
    ISoundPlayer* sounds = AudioClipManager::soundPlayer;
};

}  // namespace

void MeasureTown() { Town().Measure(); }
