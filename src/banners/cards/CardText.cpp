#include "banners/cards/CardText.h"

#include "core/localization/LocalizedSdfTextField.h"

namespace banners {

CardText CardText::Ready(std::string text) {
    CardText ready;
    ready.Text = std::move(text);
    return ready;
}

void CardText::ShowIn(core::LocalizedSdfTextField& field) const {
    if (Text.empty()) {
        field.SetKey(Key, Values);
    } else {
        field.SetText(Text);
    }
}

}  // namespace banners
