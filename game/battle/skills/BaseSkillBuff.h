#pragma once

namespace vobrk {

class SkillContainer;

// Changes how a skill container works: its interval, its magazine, its charging. A buff makes it, and gives
// it to the skill containers of its bearer.
class BaseSkillBuff {
public:
    virtual ~BaseSkillBuff() = default;
    virtual void Add(SkillContainer& container) = 0;
    virtual void Remove(SkillContainer& container) = 0;  // undoes Add
};

}  // namespace vobrk
