#pragma once

namespace vobrk {

class SkillContainer;

// Changes how a skill container works: its interval, its magazine, its charge. Made by a buff; the containers
// of whoever bears that have it too.
class BaseSkillBuff {
public:
    virtual ~BaseSkillBuff() = default;
    virtual void Add(SkillContainer& container) = 0;
    virtual void Remove(SkillContainer& container) = 0;  // undoes Add
};

}  // namespace vobrk
