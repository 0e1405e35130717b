#pragma once
#include <string>
#include <vector>

namespace vobrk {

class PropertyHolder;
struct CardComboConfigRow;
struct CardConfigRow;

// A card that somebody holds or has dropped. It ends exactly those buffs that it has added.
class BaseCard {
public:
    void Init(const CardConfigRow* row);
    bool PickUpCard(PropertyHolder& holder);  // false: this holder already had it once
    void ThrowCard(PropertyHolder& holder);

    const CardConfigRow* row = nullptr;
    std::vector<int> buffIndexList;
    std::vector<int> pickUpHolderSet;  // everybody who ever picked it up, in that order

    std::string ToString() const;
};

// What several cards give together.
class BaseCardCombo {
public:
    void Init(const CardComboConfigRow* row) { this->row = row; }
    void AddCombo(PropertyHolder& holder);
    void RemoveCombo(PropertyHolder& holder);

    const CardComboConfigRow* row = nullptr;
    std::vector<int> buffIndexList;

    std::string ToString() const;
};

}  // namespace vobrk
