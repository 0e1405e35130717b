#pragma once
#include <functional>

namespace vobrk {

// The other components of an entity hear of its life.
class IPropertyHolderProcess {
public:
    virtual ~IPropertyHolderProcess() = default;
    virtual void InitAfterPropertyHolderStart() {}
    virtual void InitAfterPropertyHolderStartNextFrame() {}  // 0.01 s later
    virtual void OnCharacterDead() {}
    virtual void OnCharacterReborn() {}
    virtual void OnCharacterDestroy() {}
};

// Somebody waits for the end of this object and of everything that it makes.
class IListenDestroy {
public:
    virtual ~IListenDestroy() = default;
    std::function<void()> onDestroy;
    std::function<void(IListenDestroy&)> addCheckDestroyObj;
};

// An object that ends in its own way when the level removes it.
class IDestroy {
public:
    virtual ~IDestroy() = default;
    virtual void Destroy() = 0;
};

}  // namespace vobrk
