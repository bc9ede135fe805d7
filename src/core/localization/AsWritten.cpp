#include "core/localization/AsWritten.h"

#include "core/localization/LocalizedSdfTextField.h"

#include <utility>

namespace core {

void ShowAsWritten(LocalizedSdfTextField& field, std::string text) {
    field.Get<engine::Label>()->Markup = false;
    field.SetText(std::move(text));
}

}  // namespace core
