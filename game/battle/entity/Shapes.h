#pragma once
#include <array>
#include <memory>
#include <vector>

namespace vobrk {

class ITransformBuffSkill;
class PropertyHolder;
struct PropertyConfigRow;
struct SkinConfigRow;
struct TransformRowData;

// A component that changes together with the shape of its entity. There are three slots for shapes.
class ITransform {
public:
    virtual ~ITransform() = default;
    virtual void Transform(const TransformRowData& transformRowData, bool isShouldSave) = 0;
    virtual void TransformReset(int type) = 0;                 // back to what was saved for this slot
    virtual void TransformData(int fromType, int toType) = 0;  // what was saved moves to another slot
};

// The shapes that an entity has taken. The highest filled slot is the shape that one sees.
class Shapes : public ITransform {
public:
    static constexpr int Slots = 3;

    explicit Shapes(PropertyHolder& holder);
    ~Shapes() override;

    std::array<std::unique_ptr<TransformRowData>, Slots> transformRowDataArray;
    std::array<const PropertyConfigRow*, Slots> propertyRowCacheArray{};  // from before each shape

    int curTransformIndex() const;  // -1: its own shape
    bool isNeedSerializeTransform() const;
    const std::vector<ITransform*>& transformComponentArray();
    void TakeShape(std::unique_ptr<TransformRowData> shape);  // into its slot; ends those in higher slots
    void ResetTransform(int transformIndex);
    void RefreshTransformState(const ITransformBuffSkill* except);
    void Clear();  // the entity's life is over

    // What changes in the entity itself.
    void Transform(const TransformRowData& data, bool isShouldSave) override;
    void TransformReset(int type) override;
    void TransformData(int fromType, int toType) override;

private:
    const SkinConfigRow* SkinWithout(int type) const;

    PropertyHolder& holder;
    std::vector<ITransform*> transformComponents;
};

}  // namespace vobrk
