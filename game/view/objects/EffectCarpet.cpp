#include <algorithm>
#include <cmath>
#include <deque>

#include "engine/base/Kinds.h"
#include "engine/world/FieldReader.h"
#include "engine/world/World.h"
#include "game/view/effects/ViewObjects.h"

namespace vobrk {

namespace {

int Rounded(float value) { return static_cast<int>(std::nearbyint(value)); }

// Lays tiles under a moving trap: new rows ahead of it, while it removes the rows behind it.
class CreateEffectTrapRenderController : public Component {
protected:
    // tile (an effect's address), size (of the trap, in cells), target (what marks where it moves to)
    void ReadFields(FieldReader& reader) override {
        reader.Read("tile", createEffectPath);
        reader.Read("size", size);
        reader.Read("target", moveTra);
    }

    void Start() override {
        const Vector2 place = Owner()->Position();
        const Vector2 way = (moveTra ? moveTra->Position() : place) - place;
        isUpright = way.y != 0;
        step = isUpright ? (way.y > 0 ? 1 : -1) : (way.x > 0 ? 1 : -1);
        const float corner[] = {place.x - size.x / 2, place.y - size.y / 2};
        const int extent[] = {Rounded(size.x), Rounded(size.y)};
        reuseLength = extent[!isUpright];
        rowBegin = Rounded(corner[!isUpright]);

        const int rows = extent[isUpright], first = Rounded(corner[isUpright]);
        front = step > 0 ? first - 1 : first + rows;
        exactlyShowEffectLength = std::max(showEffectLength, rows);
        for (int i = 0; i < rows; i++) LayRow();
        nextCheckTime = World::Time().unscaledTime + checkInterval;
    }

    void OnDestroy() override {
        for (auto* tiles : {&curUsingObj, &reuseObjQueue}) {
            for (auto& tile : *tiles) ViewObjects::ReturnGameObject(tile.Get());
        }
    }

private:
    static constexpr int showEffectLength = 4;
    static constexpr double checkInterval = 0.1;

    int RowsShown() const { return static_cast<int>(curUsingObj.size()) / std::max(reuseLength, 1); }

    void Update() override {
        if (World::Time().unscaledTime < nextCheckTime) return;
        nextCheckTime = World::Time().unscaledTime + checkInterval;
        const Vector2 place = Owner()->Position();
        const float ahead = (isUpright ? place.y : place.x) + 0.5f * static_cast<float>(step);
        const int missing = Rounded((ahead - static_cast<float>(front)) * static_cast<float>(step));
        if (missing < 1) return;
        // If the trap has come a long way, covers only the end of that way.
        front += std::max(missing - exactlyShowEffectLength, 0) * step;
        for (int i = 0; i < std::min(missing, exactlyShowEffectLength); i++) {
            if (RowsShown() >= exactlyShowEffectLength) TakeUpRow();
            LayRow();
        }
    }

    void LayRow() {
        front += step;
        for (int i = 0; i < reuseLength; i++) {
            const float along = static_cast<float>(rowBegin + i) + 0.5f,
                        across = static_cast<float>(front) + 0.5f;
            const Vector2 middle = isUpright ? Vector2{along, across} : Vector2{across, along};
            if (reuseObjQueue.empty()) {
                curUsingObj.emplace_back(ViewObjects::LoadSyncAndInstantiate(createEffectPath, middle));
                continue;
            }
            curUsingObj.push_back(reuseObjQueue.front());
            reuseObjQueue.pop_front();
            if (SceneObject* tile = curUsingObj.back().Get()) {
                tile->SetActive(true);
                tile->SetPosition(middle);
            }
        }
    }

    void TakeUpRow() {
        for (int i = 0; i < reuseLength; i++) {
            if (curUsingObj.front()) curUsingObj.front()->SetActive(false);
            reuseObjQueue.push_back(curUsingObj.front());
            curUsingObj.pop_front();
        }
    }

    std::string createEffectPath = "^^ThornsEffect.prefab";
    Vector2 size{1, 1};
    Ref<SceneObject> moveTra;

    bool isUpright = false;  // it moves up or down, and its rows are horizontal
    int step = 1;            // 1 or -1
    int front = 0;           // the row that was laid last
    int rowBegin = 0, reuseLength = 0, exactlyShowEffectLength = 0;
    double nextCheckTime = 0;
    std::deque<Ref<SceneObject>> curUsingObj, reuseObjQueue;  // the rearmost row is first
};
const Kinds<Component>::Of<CreateEffectTrapRenderController> registered;

}  // namespace

}  // namespace vobrk
