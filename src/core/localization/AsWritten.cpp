#include "core/localization/AsWritten.h"

#include "core/localization/LocalizedSdfTextField.h"

#include <algorithm>
#include <utility>

namespace core {

namespace {

std::string InOneLine(std::string text) {
    std::ranges::replace_if(
        text, [](char c) { return static_cast<unsigned char>(c) < ' '; }, ' ');
    return text;
}

}  // namespace

void ShowAsWritten(LocalizedSdfTextField& field, std::string text) {
    field.Get<engine::Label>()->Markup = false;
    field.SetText(InOneLine(std::move(text)));
}

std::string GetTwoLinesUsername(std::string name) {
    name = InOneLine(std::move(name));
    const auto gap = name.find(' ');
    if (gap != std::string::npos) name[gap] = '\n';
    return name;
}

}  // namespace core
