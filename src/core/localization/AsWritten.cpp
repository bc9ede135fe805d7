#include "core/localization/AsWritten.h"

#include "core/localization/LocalizedSdfTextField.h"

#include <algorithm>
#include <utility>

namespace core {

void ShowAsWritten(LocalizedSdfTextField& field, std::string text) {
    field.Get<engine::Label>()->Markup = false;
    std::ranges::replace_if(
        text, [](char c) { return static_cast<unsigned char>(c) < ' '; }, ' ');
    field.SetText(std::move(text));
}

}  // namespace core
