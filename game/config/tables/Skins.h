#pragma once
#include "game/config/Table.h"

namespace vobrk {

// The looks of heroes. A row's key is the hero's name and the number of the skin, from 1 on without gaps. So
// no hero's name may end in a digit. Sprites and animators replace those of the template, in the same order.
// If there are no sprites, nothing is replaced.
CONFIG_TABLE(SkinConfig, {
    std::string ID;
    std::vector<std::string> PlayerSpritePath, PlayerAnimatorPath, BaseWeaponSpritePath,
        BaseWeaponAnimatorPath;
    int WeaponHeight;  // 0: the template's
    std::vector<std::string> BulletSpritePath, BulletAnimatorPath;
    KEY_OF(PrefabInitConfig) std::string BulletMuzzleFlashObjPath, BulletHitObjPath;
    std::vector<std::string> Bullet2SpritePath, Bullet2AnimatorPath;
    KEY_OF(PrefabInitConfig) std::string Bullet2MuzzleFlashObjPath, Bullet2HitObjPath;
    std::vector<std::string> Bullet3SpritePath, Bullet3AnimatorPath;
    KEY_OF(PrefabInitConfig) std::string Bullet3MuzzleFlashObjPath, Bullet3HitObjPath;
    std::vector<std::string> Bullet4SpritePath, Bullet4AnimatorPath;
    KEY_OF(PrefabInitConfig) std::string Bullet4MuzzleFlashObjPath, Bullet4HitObjPath;
    std::vector<std::string> Bullet5SpritePath, Bullet5AnimatorPath;
    KEY_OF(PrefabInitConfig) std::string Bullet5MuzzleFlashObjPath, Bullet5HitObjPath;
    std::vector<std::string> Bullet6SpritePath, Bullet6AnimatorPath;
    KEY_OF(PrefabInitConfig) std::string Bullet6MuzzleFlashObjPath, Bullet6HitObjPath;
    std::vector<std::string> Bullet7SpritePath, Bullet7AnimatorPath;
    KEY_OF(PrefabInitConfig) std::string Bullet7MuzzleFlashObjPath, Bullet7HitObjPath;
    std::vector<std::string> Bullet8SpritePath, Bullet8AnimatorPath;
    KEY_OF(PrefabInitConfig) std::string Bullet8MuzzleFlashObjPath, Bullet8HitObjPath;
    std::vector<std::string> Bullet9SpritePath, Bullet9AnimatorPath;
    KEY_OF(PrefabInitConfig) std::string Bullet9MuzzleFlashObjPath, Bullet9HitObjPath;
    std::vector<std::string> Bullet10SpritePath, Bullet10AnimatorPath;
    KEY_OF(PrefabInitConfig) std::string Bullet10MuzzleFlashObjPath, Bullet10HitObjPath;
    std::vector<std::string> EffectSpritePath, EffectAnimatorPath, EffectHitSpritePath, EffectHitAnimatorPath;
    std::vector<std::string> EffectSprite2Path, EffectAnimator2Path, EffectHitSprite2Path,
        EffectHitAnimator2Path;
    std::vector<std::string> EffectSprite3Path, EffectAnimator3Path, EffectHitSprite3Path,
        EffectHitAnimator3Path;
    std::vector<std::string> EffectSprite4Path, EffectAnimator4Path, EffectHitSprite4Path,
        EffectHitAnimator4Path;
    std::vector<std::string> EffectSprite5Path, EffectAnimator5Path, EffectHitSprite5Path,
        EffectHitAnimator5Path;
    std::vector<std::string> EffectSprite6Path, EffectAnimator6Path, EffectHitSprite6Path,
        EffectHitAnimator6Path;
    std::vector<std::string> EffectSprite7Path, EffectAnimator7Path, EffectHitSprite7Path,
        EffectHitAnimator7Path;
    std::vector<std::string> EffectSprite8Path, EffectAnimator8Path, EffectHitSprite8Path,
        EffectHitAnimator8Path;
    std::vector<std::string> EffectSprite9Path, EffectAnimator9Path, EffectHitSprite9Path,
        EffectHitAnimator9Path;
    std::vector<std::string> EffectSprite10Path, EffectAnimator10Path, EffectHitSprite10Path,
        EffectHitAnimator10Path;
    std::vector<std::string> EffectSprite11Path, EffectAnimator11Path, EffectHitSprite11Path,
        EffectHitAnimator11Path;
    std::vector<std::string> EffectSprite12Path, EffectAnimator12Path, EffectHitSprite12Path,
        EffectHitAnimator12Path;
    std::vector<std::string> EffectSprite13Path, EffectAnimator13Path, EffectHitSprite13Path,
        EffectHitAnimator13Path;
    std::vector<std::string> SkillSpritePath, SkillAnimatorPath, SkillAccumlateSpritePath,
        SkillAccumlateAnimatorPath;
    std::vector<std::string> Skill2SpritePath, Skill2AnimatorPath, Skill3SpritePath, Skill3AnimatorPath,
        Skill4SpritePath, Skill4AnimatorPath, Skill5SpritePath, Skill5AnimatorPath;
    std::vector<std::string> SummonSpritePath, SummonAnimatorPath, SummonAttackEffectSpritePath,
        SummonAttackEffectAnimatorPath, SummonSkillSpritePath, SummonSkillAnimatorPath,
        SummonSkill2SpritePath, SummonSkill2AnimatorPath, SummonSkill3SpritePath, SummonSkill3AnimatorPath;
    std::vector<std::string> Summon2SpritePath, Summon2AnimatorPath, Summon2AttackEffectSpritePath,
        Summon2AttackEffectAnimatorPath, Summon2SkillSpritePath, Summon2SkillAnimatorPath,
        Summon2Skill2SpritePath, Summon2Skill2AnimatorPath, Summon2EffectSpritePath,
        Summon2EffectAnimatorPath;
    std::vector<std::string> Summon3SpritePath, Summon3AnimatorPath, Summon3SkillSpritePath,
        Summon3SkillAnimatorPath, Summon3Skill2SpritePath, Summon3Skill2AnimatorPath, Summon3EffectSpritePath,
        Summon3EffectAnimatorPath;
    std::vector<std::string> Summon4SpritePath, Summon4AnimatorPath, Summon4SkillSpritePath,
        Summon4SkillAnimatorPath;
    std::vector<std::string> Summon5SpritePath, Summon5AnimatorPath, Summon5SkillSpritePath,
        Summon5SkillAnimatorPath;
    std::vector<std::string> Summon6SpritePath, Summon6AnimatorPath, Summon6SkillSpritePath,
        Summon6SkillAnimatorPath;
    std::vector<std::string> BowmanSpecialForBowmanBlessCardSpritePath,
        BowmanSpecialForBowmanBlessCardAnimatorPath;
    std::vector<std::string> BigMapSpritePath;
    int UnlockMoneyType;              // -1: not for sale; 2: in the shop
    std::vector<int> UnlockMoneyNum;  // only the first counts
    std::string Name_TxLocalize, Introduction_TxLocalize, TypeExplanation_TxLocalize;
    int Rarity;
    int IsShow;            // 0 always, 2 if owned, otherwise never
    int IsExplicitShow;    // 1: in the exchange shop
    int ExplicitShowType;  // the layout of its entry there
    int ExplicitMoneyType, ExplicitMoneyNum;
    std::string Discount_TxLocalize;
    float UIScale;  // of the picture in the lobby's panels
    float UIHeight, UIHorizon;
    std::string Illustration;
});

}  // namespace vobrk
