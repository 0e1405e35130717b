#pragma once
#include "game/protocol/FieldVisitor.h"
#include "game/protocol/MessageKinds.h"

#define MESSAGE_BODY(NAME)     \
    UNREGISTERED_MESSAGE(NAME) \
    static const MessageKinds::Of<NAME> registered##NAME;

// One that only travels nested, or is only sent.
#define UNREGISTERED_MESSAGE(NAME)                        \
    int NAME::code() const { return Code; }               \
    std::string_view NAME::Name() const { return #NAME; } \
    void NAME::Fields(FieldVisitor& visitor) { NAME##_FIELDS(MESSAGE_VISIT) }

#define MESSAGE_VISIT(TYPE, NAME) visitor.Visit(#NAME, NAME);
