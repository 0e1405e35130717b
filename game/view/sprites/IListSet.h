#pragma once

namespace vobrk {

// Shows one of several things by its index, like the string of a bow by how far it is drawn.
class IListSet {
public:
    virtual ~IListSet() = default;
    virtual int listCount() const = 0;
    virtual void Set(int index) = 0;
};

}  // namespace vobrk
