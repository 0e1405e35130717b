#pragma once
#include <compare>
#include <cstdint>

namespace vobrk {

// Names one object for ever: its place in the table of living objects, and how many objects have had this
// place.
struct ObjectId {
    uint32_t slot = 0;
    uint32_t generation = 0;
    auto operator<=>(const ObjectId&) const = default;
};

// Base of what can be destroyed while others still refer to it. Main thread only.
class Object {
public:
    Object();
    virtual ~Object();
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

    ObjectId Id() const { return id; }
    bool IsAlive() const { return id.slot != 0; }
    static bool IsAlive(ObjectId id) { return generations[id.slot] == id.generation; }

    // Counts the lives of a pooled object. The object goes on existing when it is given back, but code that
    // waited for its earlier life must not get the next one.
    uint32_t Life() const { return life; }
    void EndLife() { life++; }

protected:
    // From here on all references to this object read as none; the memory may go later.
    void Die();

private:
    static const uint32_t* generations;  // by slot: the one that is alive there

    ObjectId id;
    uint32_t life = 0;
};

inline bool IsAlive(ObjectId id) { return Object::IsAlive(id); }

}  // namespace vobrk
