#include "engine/view/parts/Tilemap.h"

#include <gtest/gtest.h>

#include "engine/base/Kinds.h"
#include "engine/view/Sheet.h"
#include "engine/view/parts/Camera.h"
#include "engine/view/parts/Stage.h"
#include "engine/world/FieldReader.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"
#include "tests/TestFolder.h"
#include "tests/engine/view/Colours.h"

namespace vobrk {
namespace {

std::shared_ptr<const Sprite> Halves(float pixelsPerUnit, Pixel left = red) {
    Picture picture(10, 10, left);
    for (int y = 0; y < 10; y++) {
        for (int x = 5; x < 10; x++) picture.At(x, y) = green;
    }
    auto sprite = std::make_shared<Sprite>();
    sprite->size = {10, 10};
    sprite->pixelsPerUnit = pixelsPerUnit;
    sprite->sheet = std::make_shared<Sheet>(picture);
    sprite->onSheet = {0, 0, 10, 10};
    return sprite;
}

int asked = 0;  // how often cells were

// Red on the left, green on the right, and the other way round where the cell above has none of its kind.
class EdgeTile : public Tile {
public:
    void GetTileData(Cell cell, const Tilemap& map, TileData& data) const override {
        asked++;
        Tile::GetTileData(cell, map, data);
        if (map.GetTile({cell.x, cell.y + 1}).get() != this) data.turn.right.x = -1;
    }
    void RefreshTile(Cell cell, Tilemap& map) const override {
        for (int y = cell.y - 1; y <= cell.y + 1; y++) map.Redraw({cell.x, y});
    }
    void ReadFields(FieldReader& reader) override {
        Tile::ReadFields(reader);
        float pixelsPerUnit = 10;
        reader.Read("pixelsPerUnit", pixelsPerUnit);
        sprite = Halves(pixelsPerUnit);
    }
};
const Kinds<Tile>::Of<EdgeTile> registered;

// Red and green take turns, five times a second each.
class BlinkingTile : public Tile {
public:
    bool GetTileAnimationData(Cell, const Tilemap&, TileAnimationData& data) const override {
        data = {{Halves(10, red), Halves(10, green)}, 10};
        return true;
    }
};
const Kinds<Tile>::Of<BlinkingTile> blinking;

// 16 x 9 units of 10 pixels; the middle of the screen is the lower left corner of cell 0, 0.
class Tiles : public testing::Test {
protected:
    Tiles() {
        folder.Write("Edge.tile", R"({"kind": "EdgeTile"})");
        folder.Write("Tinted.tile", R"({"kind": "EdgeTile", "color": "#FF0000"})");
        folder.Write("Blinking.tile", R"({"kind": "BlinkingTile"})");
        folder.Write("Wide.tile", R"({"kind": "EdgeTile", "pixelsPerUnit": 7.29927})");
        folder.Write("Wrong.tile", "{\n\"colour\": \"#FF0000\"}");
        AssetPackage::Default().AddFolder(folder.path);
        Stage::Open(Screen::InMemory(160, 90));
        auto* camera = World::Create("camera")->AddComponent<Camera>();
        camera->orthographicSize = 4.5f;
        camera->background = {0, 0, 0, 1};
        asked = 0;
    }
    ~Tiles() override {
        World::Quit();
        AssetPackage::Default().Clear();
    }
    static Tilemap* Make(const std::string& fields) {
        auto text = R"({"view": [["Tilemap", {)" + fields + "}]]}";
        return World::Instantiate(std::make_shared<Template>("Map", text))->GetComponent<Tilemap>();
    }
    // Units from the middle of the screen.
    static Pixel At(float x, float y) {
        return Stage::TheScreen().Capture().At(static_cast<int>(80 + x * 10), static_cast<int>(44 - y * 10));
    }

    TestFolder folder;
};

TEST_F(Tiles, StandAsTheirRowsAreWrittenAndFollowTheirNeighbours) {
    auto* map = Make(
        R"("tiles": {"e": "^^Edge.tile", "t": "^^Tinted.tile"}, "rows": ["e t", "e  "], "corner": [-1, 0])");
    EXPECT_EQ(map->Cells(), (std::vector<Cell>{{-1, 0}, {-1, 1}, {1, 1}}));
    World::Frame(0.1);
    EXPECT_EQ(At(-0.8f, 0.5f), red);
    EXPECT_EQ(At(-0.2f, 0.5f), green);
    EXPECT_EQ(At(-0.8f, 1.5f), green) << "mirrored at the edge";
    EXPECT_EQ(At(0.5f, 0.5f), black);
    EXPECT_EQ(At(1.2f, 1.5f), black) << "its colour takes the green away";
    EXPECT_EQ(At(1.8f, 1.5f), red);

    auto edge = map->GetTile({-1, 0});
    map->SetTile({-1, 1}, nullptr);
    World::Frame(0.1);
    EXPECT_EQ(At(-0.8f, 0.5f), green) << "now this one is the edge";
    EXPECT_EQ(At(-0.8f, 1.5f), black);
    map->SwapTile(edge, map->GetTile({1, 1}));
    World::Frame(0.1);
    EXPECT_EQ(At(-0.2f, 0.5f), red);
    EXPECT_EQ(At(-0.8f, 0.5f), black);
}

TEST_F(Tiles, CostOnlyWhatIsOnTheScreen) {
    auto* map = World::Create("map")->AddComponent<Tilemap>();
    auto edge = AssetPackage::Default().Load<Tile>("^^Edge.tile");
    auto tinted = AssetPackage::Default().Load<Tile>("^^Tinted.tile");
    for (int y = -500; y < 500; y++) map->SetTile({3, y}, edge);
    asked = 0;
    World::Frame(0.1);
    EXPECT_EQ(Stage::DrawCalls(), 1) << "one sheet";
    for (int y = -500; y < 500; y += 2) map->SetTile({3, y}, tinted);
    asked = 0;
    World::Frame(0.1);
    EXPECT_EQ(Stage::DrawCalls(), 10) << "one for each row that is seen, since their sheets take turns";
    EXPECT_EQ(asked, 0) << "cells are asked when they change";

    tinted->sprite = Halves(1);
    map->SetTile({12, 0}, tinted);
    World::Frame(0.1);
    EXPECT_EQ(At(7.8f, 0.5f), black) << "mirrored, its green side is taken away";
    map->SetTile({12, 1}, tinted);
    World::Frame(0.1);
    EXPECT_EQ(At(7.8f, 0.5f), red) << "it reaches into the screen from a cell beside it";
}

TEST_F(Tiles, MayMove) {
    Make(R"("tiles": {"b": "^^Blinking.tile"}, "rows": ["b"])");
    World::Frame(0.05);
    for (Pixel expected : {green, red, green}) {
        World::Frame(0.1);
        EXPECT_EQ(At(0.2f, 0.5f), expected);
    }
}

TEST_F(Tiles, LeaveNoGaps) {
    std::string row = "\"" + std::string(18, 'e') + "\"", rows = row;
    for (int y = 1; y < 12; y++) rows += "," + row;
    Make(R"("cell": [1.37, 1.37], "corner": [-9, -6], "tiles": {"e": "^^Wide.tile"}, "rows": [)" + rows +
         "]");
    for (int step = 0; step < 20; step++) {
        Camera::Main()->Owner()->localPosition = {step * 0.05f, step * 0.031f};
        World::Frame(0.1);
        Picture picture = Stage::TheScreen().Capture();
        int gaps = 0;
        for (int y = 0; y < 90; y++) {
            for (int x = 0; x < 160; x++) gaps += picture.At(x, y) == black;
        }
        EXPECT_EQ(gaps, 0) << step;
    }
}

TEST_F(Tiles, MistakesNameTheirLine) {
    auto error = [](const std::string& fields) -> std::string {
        try {
            Make(fields);
        } catch (const std::exception& error) {
            return error.what();
        }
        return "";
    };
    EXPECT_EQ(error("\"tiles\": {\"e\": \"^^Edge.tile\"}, \"rows\": [\n\"ex\"]"),
              "Map:2: no tile is called \"x\"");
    EXPECT_EQ(error(R"("tiles": {"w": "^^Wrong.tile"})"), "Wrong.tile:2: nobody reads the field \"colour\"");
}

}  // namespace
}  // namespace vobrk
