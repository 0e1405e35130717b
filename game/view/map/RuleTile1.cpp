// A tile that looks at its neighbours: the first rule that fits says what it shows.
#include <algorithm>
#include <array>
#include <cmath>
#include <optional>

#include "engine/base/Kinds.h"
#include "engine/view/parts/Tilemap.h"
#include "game/core/PluginUtils.h"
#include "game/view/map/EmptySprites.h"
#include "game/view/map/TileSprites.h"

namespace vobrk {

namespace {

// DontCare comes first, so the value-initialised arrays of a TilingRule ask nothing of any
// neighbour.
enum class Neighbor { DontCare, This, NotThis };
enum class Transform { Fixed, Rotated, MirrorX, MirrorY };
enum class OutputSprite { Single, Random, Animation };

// Upper row from left to right, then left and right, then the lower row. The letters of
// "neighbors" follow this order, so changing it changes the meaning of the data.
constexpr std::array<Cell, 8> around{{{-1, 1}, {0, 1}, {1, 1}, {-1, 0}, {1, 0}, {-1, -1}, {0, -1}, {1, -1}}};
constexpr std::array<Cell, 12> farther{{{0, 2},
                                        {0, -2},
                                        {-2, 0},
                                        {2, 0},  // these are straight ahead
                                        {-1, 2},
                                        {1, 2},
                                        {-1, -2},
                                        {1, -2},
                                        {-2, -1},
                                        {-2, 1},
                                        {2, -1},
                                        {2, 1}}};

// One turn is -90 degrees, so what pointed up in the picture then points right.
Affine QuarterTurns(int count) { return Affine::Of({}, -90.0f * count); }  // clockwise
constexpr Affine mirrorX{{-1, 0}, {0, 1}, {}}, mirrorY{{1, 0}, {0, -1}, {}};

// One quarter takes the right neighbour (1, 0) to the upper one (0, 1), and that one to the left
// (-1, 0).
Cell Turned(Cell offset, int quarters) {  // counter-clockwise
    for (int i = 0; i < quarters; i++) offset = {-offset.y, offset.x};
    return offset;
}

// Smooth noise between 0 and 1. It is the same each time the program runs.
float Noise(float x, float y) {
    // Rounds down, not towards zero: for x = -0.5 left is -1 and the share between the corners
    // 0.5. A plain cast would give 0 and a share of -0.5.
    const int left = static_cast<int>(std::floor(x)), low = static_cast<int>(std::floor(y));
    auto at = [&](int dx, int dy) {
        return static_cast<float>(PluginUtils::RandomOfCell(left + dx, low + dy, 0, 1000)) / 1000;
    };
    // Flattens the slope at both ends, so no creases show where one square of the noise meets the
    // next. A quarter of the way counts as about 0.16, half of it as 0.5.
    auto smooth = [](float t) { return t * t * (3 - 2 * t); };
    const float right = smooth(x - left), up = smooth(y - low);
    // Blends the two lower corners, then the two upper ones, and then both results by height.
    return std::lerp(std::lerp(at(0, 0), at(1, 0), right), std::lerp(at(0, 1), at(1, 1), right), up);
}

// One entry of "rules": the neighbours it asks for and what it shows when they fit. ReadRule
// ensures that m_Sprites is not empty and that each group has a probability.
struct TilingRule {
    std::array<Neighbor, 8> m_Neighbors{};
    std::array<Neighbor, 12> m_ExtendNeighbors{};  // two steps away, then a knight's move
    Sprites m_Sprites;
    // m_PerlinScale is the step in the noise from one cell to the next. At 0.5 neighbouring cells
    // read nearby values and often look alike.
    float m_AnimationSpeed = 1, m_PerlinScale = 0.5f;
    // The first says in which positions the neighbours may fit, the second how a Random output may
    // turn or mirror its sprite.
    Transform m_RuleTransform{}, m_RandomTransform{};
    OutputSprite m_Output{};
    std::vector<Sprites> customRandomSprites;  // a cell shows one of these groups
    std::vector<int> customRandomProbabilityArray;

    const Sprites& GroupOf(Cell cell) const {
        // Depends on nothing but the cell and the rule, so GetTileData and GetTileAnimationData
        // get the same group for a cell.
        const int index = PluginUtils::GetProbabilityIndex(
            customRandomProbabilityArray, PluginUtils::RandomOfCell(cell.x, cell.y, 0, 100), -1);
        // Below zero no group was chosen, and the rule's own sprites stand in.
        return index < 0 ? m_Sprites : customRandomSprites[index];
    }
};

class RuleTile1 : public Tile {
public:
    void GetTileData(Cell cell, const Tilemap& map, TileData& data) const override {
        // Set before the rules are tried, so a cell that fits none of them still has a picture.
        data.sprite = sprite;
        data.color = color;
        for (const TilingRule& rule : rules) {
            auto turn = Match(rule, cell, map);
            if (!turn) continue;
            data.turn = *turn;
            Show(rule, cell, data);
            break;
        }
        // Comes last, so that it wins over any rule that has set a sprite.
        if (EmptySpriteData::Hides(map, cell)) data.sprite = nullptr;
    }

    bool GetTileAnimationData(Cell cell, const Tilemap& map, TileAnimationData& data) const override {
        for (const TilingRule& rule : rules) {
            if (rule.m_Output != OutputSprite::Animation || !Match(rule, cell, map)) continue;
            if (rule.m_Sprites.size() == 1) return false;
            data = {rule.GroupOf(cell), rule.m_AnimationSpeed};
            return true;
        }
        return false;
    }

    void RefreshTile(Cell cell, Tilemap& map) const override {
        const int reach = rules.empty() ? 0 : 1;
        for (int y = -reach; y <= reach; y++) {
            for (int x = -reach; x <= reach; x++) map.Redraw({cell.x + x, cell.y + y});
        }
    }

    // sprite (shown if no rule fits), color, rules ([{"neighbors": "TT...N..", "sprites": [...]}, ...])
    void ReadFields(FieldReader& reader) override {
        Tile::ReadFields(reader);
        const Json* list = reader.Find("rules");
        if (!list) return;
        for (const Json& item : list->Items()) {
            FieldReader rule = reader.Inner(item);
            // Keeps the order of the data, because the first rule that fits wins. Special rules
            // belong before general ones.
            rules.push_back(ReadRule(rule));
            rule.Finish();
        }
    }

private:
    bool Fits(Neighbor wanted, Cell cell, const Tilemap& map) const {
        // Compares the tile object itself. An empty cell or a different tile, even one of the same
        // class, therefore counts as NotThis.
        return wanted == Neighbor::DontCare ||
               (wanted == Neighbor::This) == (map.GetTile(cell).get() == this);
    }

    // The rotation in which the rule fits the cell.
    std::optional<Affine> Match(const TilingRule& rule, Cell cell, const Tilemap& map) const {
        // Walks over the real neighbours and looks up which condition of the rule falls on each.
        // After one quarter the right neighbour (1, 0) is tested against the condition for above
        // (0, 1), which agrees with a picture turned clockwise.
        auto nearFits = [&](auto&& place) {
            for (size_t i = 0; i < around.size(); i++) {
                const Cell offset = place(around[i]);
                // Always finds a place, since quarter turns and mirroring only swap the eight
                // offsets among themselves.
                const auto condition = std::ranges::find(around, offset) - around.begin();
                if (!Fits(rule.m_Neighbors[condition], {cell.x + around[i].x, cell.y + around[i].y}, map))
                    return false;
            }
            return true;
        };
        auto farFits = [&] {
            for (size_t i = 0; i < farther.size(); i++) {
                if (!Fits(rule.m_ExtendNeighbors[i], {cell.x + farther[i].x, cell.y + farther[i].y}, map))
                    return false;
            }
            return true;
        };
        // Other rules are tried just once here, unturned. Mirrored rules thus prefer the plain
        // picture, and a rule that fits in several rotations takes the one with the fewest turns.
        const int turns = rule.m_RuleTransform == Transform::Rotated ? 4 : 1;
        for (int quarters = 0; quarters < turns; quarters++) {
            if (nearFits([&](Cell offset) { return Turned(offset, quarters); }) && farFits())
                return QuarterTurns(quarters);
        }
        if (rule.m_RuleTransform == Transform::MirrorX && nearFits([](Cell at) { return Cell{-at.x, at.y}; }))
            return mirrorX;
        if (rule.m_RuleTransform == Transform::MirrorY && nearFits([](Cell at) { return Cell{at.x, -at.y}; }))
            return mirrorY;
        // No value means that the rule does not fit, unlike zero quarter turns, which is a fit.
        return {};
    }

    static void Show(const TilingRule& rule, Cell cell, TileData& data) {
        const Sprites& sprites =
            rule.m_Output == OutputSprite::Animation ? rule.GroupOf(cell) : rule.m_Sprites;
        // Single and Animation end with this first sprite. For an animation it comes from the same
        // group that GetTileAnimationData plays.
        data.sprite = sprites[0];
        if (rule.m_Output != OutputSprite::Random) return;
        // The offset moves the lookup to a distant part of the noise. The sprite and its turn use
        // different offsets; with the same one, each sprite would be tied to certain turns.
        auto noise = [&](float offset) {
            return Noise((cell.x + offset) * rule.m_PerlinScale, (cell.y + offset) * rule.m_PerlinScale);
        };
        const int count = static_cast<int>(sprites.size());
        // With 3 sprites a noise of 0.7 gives 2.1 and so index 2. A noise of exactly 1 would give
        // 3, one past the end, hence the clamp.
        data.sprite = sprites[std::clamp(static_cast<int>(noise(100000) * count), 0, count - 1)];
        if (rule.m_RandomTransform == Transform::Fixed) return;
        const float share = noise(200000);
        const bool isTurned = rule.m_RandomTransform == Transform::Rotated;
        // A share of 0.6 gives 2.4, so two quarters. The clamp keeps a share of 1 at three.
        if (isTurned) data.turn = QuarterTurns(std::clamp(static_cast<int>(share * 4), 0, 3));
        // Mirrors from one half upwards; below that the turn from Match stays.
        if (!isTurned && share >= 0.5f)
            data.turn = rule.m_RandomTransform == Transform::MirrorX ? mirrorX : mirrorY;
    }

    // One letter for each place, in the order of `around` and `farther`: T for this tile, N for any other.
    template <size_t count>
    static void ReadNeighbors(FieldReader& reader, std::string_view name, std::array<Neighbor, count>& into) {
        std::string letters;
        // Without the field all places remain DontCare.
        if (!reader.Read(name, letters)) return;
        if (letters.size() != count) reader.Fail(std::string(name) + " needs a letter for each neighbour");
        for (size_t i = 0; i < count; i++) {
            // Any letter but T and N leaves the place open. "TT...N.." wants this tile at the
            // upper left and above, and anything else at the lower left.
            into[i] = letters[i] == 'T'   ? Neighbor::This
                      : letters[i] == 'N' ? Neighbor::NotThis
                                          : Neighbor::DontCare;
        }
    }

    static TilingRule ReadRule(FieldReader& reader) {
        TilingRule rule;
        ReadNeighbors(reader, "neighbors", rule.m_Neighbors);
        ReadNeighbors(reader, "farther", rule.m_ExtendNeighbors);
        ReadSprites(reader, "sprites", rule.m_Sprites);
        reader.Read("animationSpeed", rule.m_AnimationSpeed);
        reader.Read("perlinScale", rule.m_PerlinScale);
        reader.Read("turn", rule.m_RuleTransform);
        reader.Read("randomTurn", rule.m_RandomTransform);
        reader.Read("output", rule.m_Output);
        reader.Read("probabilities", rule.customRandomProbabilityArray);
        if (const Json* groups = reader.Find("groups")) {
            for (const Json& group : groups->Items()) {
                std::vector<std::string> paths;
                reader.ReadValue(group, paths);
                // The reference holds only until the next emplace_back, which may move the groups,
                // so each group is filled before the next is added.
                Sprites& sprites = rule.customRandomSprites.emplace_back();
                for (auto& path : paths) sprites.push_back(SpriteAtlas::Find(path));
                if (sprites.empty()) group.Fail("a group has sprites");
            }
        }
        // Needed even by rules with groups: Show takes the first sprite unasked, and GroupOf falls
        // back to this list.
        if (rule.m_Sprites.empty()) reader.Fail("a rule has sprites");
        // GroupOf uses an index into the probabilities as an index into the groups.
        if (rule.customRandomSprites.size() != rule.customRandomProbabilityArray.size())
            reader.Fail("each group has a probability");
        return rule;
    }

    std::vector<TilingRule> rules;
};
const Kinds<Tile>::Of<RuleTile1> registered;

}  // namespace

}  // namespace vobrk
