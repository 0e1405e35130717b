#pragma once
#include "game/protocol/messages/BoxMessages.h"

namespace vobrk {

// Fills the three lists of goods in replies that have them among their own fields.
template <class Reply>
void ListGoods(const S2C_OpenBox& goods, Reply& reply) {
    reply.typeArray = goods.typeArray;
    reply.configArray = goods.configArray;
    reply.numArray = goods.numArray;
}

}  // namespace vobrk
