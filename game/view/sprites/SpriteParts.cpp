// Small parts beside a sprite.
#include <algorithm>
#include <cmath>

#include "engine/base/Kinds.h"
#include "engine/base/Log.h"
#include "engine/view/parts/SpriteRenderer.h"
#include "engine/world/FieldReader.h"
#include "engine/world/World.h"
#include "game/app/SpriteManager.h"
#include "game/core/EventBehaviour.h"
#include "game/core/EventName.h"
#include "game/core/PluginUtils.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/view/map/TileSprites.h"
#include "game/view/sprites/IListSet.h"

namespace vobrk {

namespace {

class SpriteAlpha : public Component {
protected:
    void ReadFields(FieldReader& reader) override { reader.Read("alpha", alphaSet); }
    void Awake() override { GetComponent<SpriteRenderer>()->color.a = alphaSet; }

private:
    float alphaSet = 1;
};
const Kinds<Component>::Of<SpriteAlpha> alpha;

// Flickers like a candle.
class SpriteCandleLight : public Component {
protected:
    void ReadFields(FieldReader& reader) override {
        reader.Read("speed", speed);
        reader.Read("scaleOffset", scaleOffset);
        reader.Read("alphaOffset", alphaOffset);
    }
    void Awake() override { spriteRenderer = GetComponent<SpriteRenderer>(); }
    void OnEnable() override {
        defaultAlpha = spriteRenderer->color.a;
        defaultScale = Owner()->localScale;
        totalTime = 0;
    }
    void OnDisable() override {  // otherwise the next light would begin with this one's flicker
        spriteRenderer->color.a = defaultAlpha;
        Owner()->localScale = defaultScale;
    }

private:
    void Update() override {
        totalTime += static_cast<float>(World::Time().delta) * speed;
        const float wave = std::max(std::sin(totalTime), 0.0f);  // still for half of the time
        spriteRenderer->color.a = defaultAlpha - alphaOffset + 2 * alphaOffset * wave;
        const float grown = 2 * scaleOffset * wave - scaleOffset;
        Owner()->localScale = defaultScale + Vector2{grown, grown};
    }

    Ref<SpriteRenderer> spriteRenderer;
    float speed = 20;  // radians a second
    float scaleOffset = 0.1f, alphaOffset = 0.1f;
    float defaultAlpha = 1, totalTime = 0;
    Vector2 defaultScale;
};
const Kinds<Component>::Of<SpriteCandleLight> candle;

// Looks different in harder runs.
class SpriteGameTypeChange : public EventBehaviour {
protected:
    // sprite (by default the child "Sprite"), sprites (for difficulty 2, 3, ...)
    void ReadFields(FieldReader& reader) override {
        reader.Read("sprite", m_sprite);
        reader.Read("sprites", change_sprite);
    }
    void Awake() override {
        SceneObject* child = m_sprite ? nullptr : Owner()->Find("Sprite");
        if (child) m_sprite = child->GetComponent<SpriteRenderer>();
        AddListener(EventName::RoomDataEvent::OnSpriteChange, On(this, &SpriteGameTypeChange::GetGameType));
    }

private:
    void GetGameType(int difficulty) {
        if (!m_sprite) return Log::Error("更换图片为空");
        const int index = difficulty - 2;
        if (index < 0 || index >= static_cast<int>(change_sprite.size())) return;
        m_sprite->sprite = SpriteManager::LoadSpriteForce(change_sprite[index]);
    }

    Ref<SpriteRenderer> m_sprite;
    std::vector<std::string> change_sprite;
};
const Kinds<Component>::Of<SpriteGameTypeChange> gameTypeChange;

// Shows one of several sprites: always the same one at the same place, or one that all players of the room
// share.
class SpriteRandom : public Component {
protected:
    void ReadFields(FieldReader& reader) override {
        ReadSprites(reader, "sprites", sprites);
        reader.Read("probabilities", randomProbabilities);
        reader.Read("isLockvaneRandom", isLockvaneRandom);
        if (sprites.empty() || sprites.size() < randomProbabilities.size())
            reader.Fail("a sprite for each probability expected");
    }
    void Start() override {
        const Vector2 place = Owner()->Position();
        const int room = isLockvaneRandom ? RoomCustomDataManager::Instance()->randomSeed % 100000 : 0;
        const int draw =
            PluginUtils::RandomOfCell(static_cast<int>(place.x) + room, static_cast<int>(place.y), 0, 100);
        GetComponent<SpriteRenderer>()->sprite =
            sprites[PluginUtils::GetProbabilityIndex(randomProbabilities, draw, 0)];
    }

private:
    Sprites sprites;
    std::vector<int> randomProbabilities;
    bool isLockvaneRandom = false;
};
const Kinds<Component>::Of<SpriteRandom> spriteRandom;

class SpriteListSet : public Component, public IListSet {
public:
    int listCount() const override { return static_cast<int>(spriteArray.size()); }
    void Set(int index) override { GetComponent<SpriteRenderer>()->sprite = spriteArray.at(index); }

protected:
    void ReadFields(FieldReader& reader) override { ReadSprites(reader, "sprites", spriteArray); }

private:
    Sprites spriteArray;
};
const Kinds<Component>::Of<SpriteListSet> spriteListSet;

class PositionListSet : public Component, public IListSet {
public:
    int listCount() const override { return static_cast<int>(positionArray.size()); }
    void Set(int index) override { Owner()->localPosition = positionArray.at(index); }

protected:
    void ReadFields(FieldReader& reader) override { reader.Read("positions", positionArray); }

private:
    std::vector<Vector2> positionArray;
};
const Kinds<Component>::Of<PositionListSet> positionListSet;

}  // namespace

}  // namespace vobrk
