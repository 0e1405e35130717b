// The things besides a player's body that can wear a skin, and the columns that each one reads.
#include "engine/base/Kinds.h"
#include "game/view/skins/BaseSkinController.h"

namespace vobrk {

namespace {

using Row = SkinConfigRow;

// Additional bullets of a skin, with their own effects.
template <auto sprites, auto animators, auto flash, auto hit>
class BulletSkin : public SkinController<sprites, animators> {
    std::string BulletMuzzleFlashObjPath() const override {
        return this->skinRow ? this->skinRow->*flash : "";
    }
    std::string BulletHitObjPath() const override { return this->skinRow ? this->skinRow->*hit : ""; }
};

// A skin never changes the animators on the big map.
class BigMapSkinController : public BaseSkinController {
    const Paths& SpritePaths(const SkinConfigRow& row) const override { return row.BigMapSpritePath; }
    const Paths& AnimatorPaths(const SkinConfigRow&) const override {
        static const Paths none;
        return none;
    }
};
const Kinds<Component>::Of<BigMapSkinController> bigMap;

#define SKIN(name, sprites, animators) \
    const Kinds<Component>::Of<SkinController<&Row::sprites, &Row::animators>> name(#name "SkinController")
#define PLAIN(name) SKIN(name, name##SpritePath, name##AnimatorPath)
#define BULLET(name)                                                                               \
    const Kinds<Component>::Of<BulletSkin<&Row::name##SpritePath, &Row::name##AnimatorPath,        \
                                          &Row::name##MuzzleFlashObjPath, &Row::name##HitObjPath>> \
        name(#name "SkinController")
#define EFFECT(number)                                                              \
    SKIN(Effect##number, EffectSprite##number##Path, EffectAnimator##number##Path); \
    SKIN(EffectHit##number, EffectHitSprite##number##Path, EffectHitAnimator##number##Path)

SKIN(Weapon, BaseWeaponSpritePath, BaseWeaponAnimatorPath);
PLAIN(Bullet);
BULLET(Bullet2);
BULLET(Bullet3);
BULLET(Bullet4);
BULLET(Bullet5);
BULLET(Bullet6);
BULLET(Bullet7);
BULLET(Bullet8);
BULLET(Bullet9);
BULLET(Bullet10);
PLAIN(Effect);
PLAIN(EffectHit);
EFFECT(2);
EFFECT(3);
EFFECT(4);
EFFECT(5);
EFFECT(6);
EFFECT(7);
EFFECT(8);
EFFECT(9);
EFFECT(10);
EFFECT(11);
EFFECT(12);
EFFECT(13);
PLAIN(Skill);
PLAIN(SkillAccumlate);
PLAIN(Skill2);
PLAIN(Skill3);
PLAIN(Skill4);
PLAIN(Skill5);
PLAIN(Summon);
PLAIN(SummonAttackEffect);
PLAIN(SummonSkill);
PLAIN(SummonSkill2);
PLAIN(SummonSkill3);
PLAIN(Summon2);
PLAIN(Summon2AttackEffect);
PLAIN(Summon2Skill);
PLAIN(Summon2Skill2);
PLAIN(Summon2Effect);
PLAIN(Summon3);
PLAIN(Summon3Skill);
PLAIN(Summon3Skill2);
PLAIN(Summon3Effect);
PLAIN(Summon4);
PLAIN(Summon4Skill);
PLAIN(Summon5);
PLAIN(Summon5Skill);
PLAIN(Summon6);
PLAIN(Summon6Skill);
PLAIN(BowmanSpecialForBowmanBlessCard);

}  // namespace

}  // namespace vobrk
