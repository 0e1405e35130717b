#pragma once

namespace vobrk {

// A component that pools of scene objects reuse together with its object.
class IPoolObj {
public:
    virtual ~IPoolObj() = default;
    virtual void PoolStartImmediately() = 0;  // taken from its pool
    virtual void PoolStart() = 0;             // placed and set up
    virtual void ResetObj() = 0;              // given back
};

}  // namespace vobrk
