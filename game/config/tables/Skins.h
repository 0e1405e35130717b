#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(SkinConfig, {
    std::string ID;
    std::vector<std::string> PlayerSpritePath, PlayerAnimatorPath, BaseWeaponSpritePath,
        BaseWeaponAnimatorPath;
    int WeaponHeight;
    std::vector<std::string> BulletSpritePath, BulletAnimatorPath;
    std::string BulletMuzzleFlashObjPath, BulletHitObjPath;
    std::vector<std::string> Bullet2SpritePath, Bullet2AnimatorPath;
    std::string Bullet2MuzzleFlashObjPath, Bullet2HitObjPath;
    std::vector<std::string> Bullet3SpritePath, Bullet3AnimatorPath;
    std::string Bullet3MuzzleFlashObjPath, Bullet3HitObjPath;
    std::vector<std::string> Bullet4SpritePath, Bullet4AnimatorPath;
    std::string Bullet4MuzzleFlashObjPath, Bullet4HitObjPath;
    std::vector<std::string> Bullet5SpritePath, Bullet5AnimatorPath;
    std::string Bullet5MuzzleFlashObjPath, Bullet5HitObjPath;
    std::vector<std::string> Bullet6SpritePath, Bullet6AnimatorPath;
    std::string Bullet6MuzzleFlashObjPath, Bullet6HitObjPath;
    std::vector<std::string> Bullet7SpritePath, Bullet7AnimatorPath;
    std::string Bullet7MuzzleFlashObjPath, Bullet7HitObjPath;
    std::vector<std::string> Bullet8SpritePath, Bullet8AnimatorPath;
    std::string Bullet8MuzzleFlashObjPath, Bullet8HitObjPath;
    std::vector<std::string> Bullet9SpritePath, Bullet9AnimatorPath;
    std::string Bullet9MuzzleFlashObjPath, Bullet9HitObjPath;
    std::vector<std::string> Bullet10SpritePath, Bullet10AnimatorPath;
    std::string Bullet10MuzzleFlashObjPath, Bullet10HitObjPath;
    std::vector<std::string> EffectSpritePath, EffectAnimatorPath, EffectHitSpritePath, EffectHitAnimatorPath,
        EffectSprite2Path, EffectAnimator2Path, EffectHitSprite2Path, EffectHitAnimator2Path,
        EffectSprite3Path, EffectAnimator3Path, EffectHitSprite3Path, EffectHitAnimator3Path,
        EffectSprite4Path, EffectAnimator4Path, EffectHitSprite4Path, EffectHitAnimator4Path,
        EffectSprite5Path, EffectAnimator5Path, EffectHitSprite5Path, EffectHitAnimator5Path,
        EffectSprite6Path, EffectAnimator6Path, EffectHitSprite6Path, EffectHitAnimator6Path,
        EffectSprite7Path, EffectAnimator7Path, EffectHitSprite7Path, EffectHitAnimator7Path,
        EffectSprite8Path, EffectAnimator8Path, EffectHitSprite8Path, EffectHitAnimator8Path,
        EffectSprite9Path, EffectAnimator9Path, EffectHitSprite9Path, EffectHitAnimator9Path,
        EffectSprite10Path, EffectAnimator10Path, EffectHitSprite10Path, EffectHitAnimator10Path,
        EffectSprite11Path, EffectAnimator11Path, EffectHitSprite11Path, EffectHitAnimator11Path,
        EffectSprite12Path, EffectAnimator12Path, EffectHitSprite12Path, EffectHitAnimator12Path,
        EffectSprite13Path, EffectAnimator13Path, EffectHitSprite13Path, EffectHitAnimator13Path,
        SkillSpritePath, SkillAnimatorPath, SkillAccumlateSpritePath, SkillAccumlateAnimatorPath,
        Skill2SpritePath, Skill2AnimatorPath, Skill3SpritePath, Skill3AnimatorPath, Skill4SpritePath,
        Skill4AnimatorPath, Skill5SpritePath, Skill5AnimatorPath, SummonSpritePath, SummonAnimatorPath,
        SummonAttackEffectSpritePath, SummonAttackEffectAnimatorPath, SummonSkillSpritePath,
        SummonSkillAnimatorPath, SummonSkill2SpritePath, SummonSkill2AnimatorPath, SummonSkill3SpritePath,
        SummonSkill3AnimatorPath, Summon2SpritePath, Summon2AnimatorPath, Summon2AttackEffectSpritePath,
        Summon2AttackEffectAnimatorPath, Summon2SkillSpritePath, Summon2SkillAnimatorPath,
        Summon2Skill2SpritePath, Summon2Skill2AnimatorPath, Summon2EffectSpritePath,
        Summon2EffectAnimatorPath, Summon3SpritePath, Summon3AnimatorPath, Summon3SkillSpritePath,
        Summon3SkillAnimatorPath, Summon3Skill2SpritePath, Summon3Skill2AnimatorPath, Summon3EffectSpritePath,
        Summon3EffectAnimatorPath, Summon4SpritePath, Summon4AnimatorPath, Summon4SkillSpritePath,
        Summon4SkillAnimatorPath, Summon5SpritePath, Summon5AnimatorPath, Summon5SkillSpritePath,
        Summon5SkillAnimatorPath, Summon6SpritePath, Summon6AnimatorPath, Summon6SkillSpritePath,
        Summon6SkillAnimatorPath, BowmanSpecialForBowmanBlessCardSpritePath,
        BowmanSpecialForBowmanBlessCardAnimatorPath, BigMapSpritePath;
    int UnlockMoneyType;
    std::vector<int> UnlockMoneyNum;
    std::string Name_TxLocalize, Introduction_TxLocalize, TypeExplanation_TxLocalize;
    int Rarity, IsShow, IsExplicitShow, ExplicitShowType, ExplicitMoneyType, ExplicitMoneyNum;
    std::string Discount_TxLocalize;
    float UIScale, UIHeight, UIHorizon;
    std::string Illustration;
});

}  // namespace vobrk
