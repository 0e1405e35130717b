#pragma once
namespace vobrk {

struct LvVector2;

// What target selection asks of a battle entity.
class ITargetHolder {
public:
    virtual ~ITargetHolder() = default;

    virtual int Index() const = 0;
    virtual int FollowTargetIndex() const = 0;  // of the entity that its AI follows; 0: none
    virtual bool CanBeTarget() const = 0;       // alive, and nothing forbids it
    virtual LvVector2 Position() const = 0;

    // The living entity with this index, or none. The module that keeps the entities fills it in.
    inline static const ITargetHolder* (*Find)(int index) = [](int) -> const ITargetHolder* {
        return nullptr;
    };
};

}  // namespace vobrk
