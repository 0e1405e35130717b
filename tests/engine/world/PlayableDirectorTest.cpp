#include "engine/world/PlayableDirector.h"

#include <gtest/gtest.h>

#include "engine/base/Kinds.h"
#include "engine/world/FieldReader.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"

namespace vobrk {
namespace {

std::string seen;  // what the clips went through

class Speech : public PlayableAsset {
public:
    void ReadFields(FieldReader& reader) override {
        reader.Read("text", text);
        reader.Read("endsAll", endsAll);
    }
    std::unique_ptr<PlayableBehaviour> CreatePlayable(const PlayableDirector& director) const override {
        auto speaking = std::make_unique<Speaking>();
        speaking->text = text;
        speaking->ends = endsAll ? director.Owner() : nullptr;
        return speaking;
    }

private:
    struct Speaking : PlayableBehaviour {
        void OnGraphStart() override { seen += "(" + text + " "; }
        void OnGraphStop() override { seen += text + ") "; }
        void OnBehaviourPlay() override {
            seen += "+" + text + " ";
            if (ends) ends->SetActive(false);
        }
        void OnBehaviourPause() override { seen += "-" + text + " "; }
        std::string text;
        SceneObject* ends;
    };
    std::string text;
    bool endsAll = false;
};
const Kinds<PlayableAsset>::Of<Speech> registered;

class Cutscene : public testing::Test {
protected:
    Cutscene() { seen.clear(); }
    ~Cutscene() override { World::Quit(); }
    static PlayableDirector* Make(const std::string& fields) {
        auto text = R"({"parts": [["PlayableDirector", {)" + fields + R"(}]], "kids": [{"n": "Eye"}]})";
        return World::Instantiate(std::make_shared<Template>("Scene", text))
            ->GetComponent<PlayableDirector>();
    }
    static std::string After(PlayableDirector& director, int ticks) {
        for (int i = 0; i < ticks; i++) director.Evaluate(FP::FromFloat(0.02f));
        return std::exchange(seen, "");
    }
};

TEST_F(Cutscene, BeginsAndEndsItsClipsOnTheirTicks) {
    auto* director = Make(R"("tracks": [
        [{"start": 0, "length": 1000, "do": ["Speech", {"text": "a"}]},
         {"start": 1000, "length": 1000, "do": ["Speech", {"text": "b"}]}],
        [{"start": 1005, "length": 5, "do": ["Speech", {"text": "short"}]},
         {"start": 0, "length": 9000, "view": ["NotInThisBuild", {}]}]])");
    EXPECT_EQ(After(*director, 10), "") << "it waits to be told";
    director->Play();
    EXPECT_EQ(After(*director, 1), "(a (b (short +a ");
    EXPECT_EQ(After(*director, 48), "");
    EXPECT_EQ(After(*director, 1), "-a +b ") << "one second is fifty ticks";
    EXPECT_EQ(After(*director, 1), "+short -short ") << "too short for a tick, but not lost";
    director->Owner()->SetActive(false);
    EXPECT_EQ(After(*director, 1), "-b a) b) short) ");
    EXPECT_FALSE(director->IsPlaying());
}

TEST_F(Cutscene, AClipMayEndItAll) {
    auto* director = Make(R"("tracks": [
        [{"start": 0, "length": 1000, "do": ["Speech", {"text": "a", "endsAll": true}]}],
        [{"start": 0, "length": 1000, "do": ["Speech", {"text": "b"}]}]])");
    director->Play();
    EXPECT_EQ(After(*director, 3), "(a (b +a -a a) b) ");
}

TEST_F(Cutscene, MovesWhatItsNamesStandForWhenItBegins) {
    auto* director = Make(R"("references": {"hero": {"o": "Eye"}}, "tracks": [
        [{"start": 0, "length": 1000, "do": ["MoveClip", {"target": "hero", "to": [4000, -2000]}]}]])");
    std::vector<std::string> names;
    dynamic_cast<IGetExposedName&>(*director->Tracks()[0][0].asset).GetExposedName(names);
    ASSERT_EQ(names, std::vector<std::string>{"hero"});
    SceneObject* placeholder = director->GetReference("hero");
    SceneObject* spawned = World::Create("spawned");
    spawned->localPosition = {2, 0};
    director->SetReference("hero", spawned);
    director->Play();
    After(*director, 25);
    EXPECT_NEAR(spawned->localPosition.x, 3, 1e-5);
    EXPECT_NEAR(spawned->localPosition.y, -1, 1e-5);
    After(*director, 30);
    EXPECT_EQ(spawned->localPosition, (Vector2{4, -2}));
    EXPECT_EQ(placeholder->localPosition, Vector2());
}

TEST_F(Cutscene, MistakesNameTheirLine) {
    auto error = [](const std::string& clip) -> std::string {
        try {
            Make("\"tracks\": [[\n" + clip + "]]");
        } catch (const std::exception& error) {
            return error.what();
        }
        return "";
    };
    EXPECT_EQ(error(R"({"start": 0, "length": 0, "do": ["MoveClip", {}]})"),
              "Scene:2: a clip begins at 0 or later and lasts");
    EXPECT_EQ(error(R"({"start": 0, "length": 1, "do": ["Dance", {}]})"), "Scene:2: unknown clip Dance");
    EXPECT_EQ(error(R"({"start": 0, "length": 1, "do": ["MoveClip", {"form": 1}]})"),
              "Scene:2: nobody reads the field \"form\"");
}

}  // namespace
}  // namespace vobrk
