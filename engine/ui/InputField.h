#pragma once
#include "engine/ui/Widget.h"

namespace vobrk {

enum class ContentType {
    Standard,
    Autocorrected,
    IntegerNumber,
    DecimalNumber,
    Alphanumeric,
    Name,
    EmailAddress,
    Password
};

// A line that the player types into. One at most has the keyboard.
class InputField : public Widget {
public:
    InputField();

    std::string placeholder;  // shown in place of an empty text
    ContentType contentType = ContentType::Standard;
    int characterLimit = 0;  // UTF-16 units; 0: none

    Listeners onValueChanged;  // std::string
    Listeners onEndEdit;       // std::string
    Listeners onSubmit;        // std::string: Enter

    void Focus();
    bool IsFocused() const;
    void SetText(std::string value) { text = std::move(value); }  // without an event

    // The frame's keys and letters go to the one that has the keyboard.
    static void TypeIntoFocused();
    static void FocusOnly(InputField* field);

    // How the screen's keyboard is opened and closed; the window fills it.
    inline static void (*showKeyboard)(const InputField* field) = nullptr;

protected:
    void ReadFields(FieldReader& reader) override;
    void OnDisable() override;
    std::string ShownText() const override;
    Rect TextBox() const override;

private:
    void Type(std::string_view letters);
    bool Takes(char32_t letter) const;
};

}  // namespace vobrk
