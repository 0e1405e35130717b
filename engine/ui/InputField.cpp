#include "engine/ui/InputField.h"

#include "engine/base/Kinds.h"
#include "engine/base/Utf8.h"
#include "engine/view/Input.h"
#include "engine/world/FieldReader.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<InputField> registered;
Ref<InputField> focused;
constexpr float margin = 12;  // beside the text
}  // namespace

InputField::InputField() {
    showsPicture = catchesPointer = clips = true;
    color = {0.12f, 0.13f, 0.17f, 1};
    wraps = false;
    textAnchor.x = 0;
}

void InputField::ReadFields(FieldReader& reader) {
    Widget::ReadFields(reader);
    reader.Read("placeholder", placeholder);
    reader.Read("contentType", contentType);
    reader.Read("characterLimit", characterLimit);
}

void InputField::Focus() { FocusOnly(this); }
bool InputField::IsFocused() const { return focused == this; }

void InputField::OnDisable() {
    if (IsFocused()) FocusOnly(nullptr);
}

void InputField::FocusOnly(InputField* field) {
    if (focused == field) return;
    Ref<InputField> last = std::exchange(focused, field);
    if (showKeyboard) showKeyboard(field);
    if (last) last->onEndEdit.RaiseToPresent("end of edit", last->text);
}

void InputField::TypeIntoFocused() {
    if (!focused) return;
    if (!Input::TypedText().empty()) focused->Type(Input::TypedText());
    if (focused && Input::IsPressed(Key::Backspace) && !focused->text.empty()) {
        std::string& text = focused->text;
        do {
            text.pop_back();
        } while (!text.empty() && !IsUtf8(text));
        focused->onValueChanged.RaiseToPresent("value changed", text);
    }
    if (focused && Input::IsPressed(Key::Enter)) {
        Ref<InputField> field = focused;
        field->onSubmit.RaiseToPresent("submit", field->text);
        FocusOnly(nullptr);
    }
}

void InputField::Type(std::string_view letters) {
    std::string before = text;
    while (!letters.empty()) {
        std::string_view rest = letters;
        char32_t letter = TakeCharacter(letters);
        std::string_view bytes = rest.substr(0, rest.size() - letters.size());
        if (!Takes(letter)) continue;
        if (characterLimit > 0 && Utf16Length(text) + Utf16Length(bytes) > characterLimit) break;
        text += bytes;
    }
    if (text != before) onValueChanged.RaiseToPresent("value changed", text);
}

bool InputField::Takes(char32_t letter) const {
    bool isDigit = letter >= '0' && letter <= '9';
    bool isLatin = (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z');
    switch (contentType) {
        case ContentType::IntegerNumber:
            return isDigit || (letter == '-' && text.empty());
        case ContentType::DecimalNumber:
            return isDigit || (letter == '-' && text.empty()) ||
                   (letter == '.' && text.find('.') == text.npos);
        case ContentType::Alphanumeric:
            return isDigit || isLatin;
        case ContentType::EmailAddress:
            return isDigit || isLatin ||
                   (letter < 128 &&
                    std::string_view("@.!#$%&'*+-/=?^_`{|}~").find(static_cast<char>(letter)) !=
                        std::string_view::npos);
        default:
            return letter >= ' ';
    }
}

Rect InputField::TextBox() const {
    Rect box = Box();
    box.x += margin;
    box.width -= 2 * margin;
    if (float needed = LaidOut(0).size.x; needed > box.width) {  // where one types stays in view
        box.x -= needed - box.width;
        box.width = needed;
    }
    return box;
}

std::string InputField::ShownText() const {
    if (text.empty() && !IsFocused()) return placeholder;
    std::string shown = contentType == ContentType::Password ? std::string(Utf16Length(text), '*') : text;
    return IsFocused() ? shown + Input::Composition() + "|" : shown;
}

}  // namespace vobrk
