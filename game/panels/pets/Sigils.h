#pragma once
#include <vector>

#include "game/config/tables/Pets.h"
#include "game/ui/goods/UIGoodsItem.h"

namespace vobrk::Sigils {

constexpr int Best = 4;  // of their rarities, which nothing more is made of

// Those that the account has: by kind, in each the best first.
std::vector<int> Owned();
bool CanCraft();  // three of a kind

const PetSigilConfigRow& RowOf(int id);
std::string NameOf(int id);
std::string TextOf(int id);  // what it does
std::string PictureOf(int id);

// A kind's name and picture; 0 stands for any.
std::string KindName(int type);
std::string KindPicture(int type);

// In a slot without a picture of its own.
void Show(UIGoodsItem& item, int id, int num);
void ShowName(Widget& text, int id);

}  // namespace vobrk::Sigils
