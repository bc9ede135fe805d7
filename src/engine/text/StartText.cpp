#include "engine/base/Singletons.h"
#include "engine/data/Types.h"
#include "engine/draw/Screen.h"
#include "engine/scene/TemplateDefaults.h"
#include "engine/text/SoftKeyboard.h"
#include "engine/text/TextInput.h"

namespace engine {

namespace {

/// A single line with `AutoSize` may still be too long at its smallest size. It then ends in dots, so that it
/// doesn't cover its neighbors.
void EndInDots(Node& node, const Told& told) {
    for (Label* label : node.All<Label>()) {
        const bool isNew = told.IsNew(*label) || told.Says(*label, "autoSize");
        if (!isNew || !label->AutoSize || label->Wrap || told.Says(*label, "overflow")) continue;
        label->Overflow = TextOverflow::Ellipsis;
    }
}

}  // namespace

void StartText() {
    AddTemplateDefault(&EndInDots);
    StartFonts();
    Types().Add<Label, TextInput, AboveKeyboard>();
    Types().AllowInPackages<Label>();
    AddTemplateWeight<Label>([](const Label& label) { return label.Text.size() / 4; });

    const auto& keyboard = Singleton<SoftKeyboard>();
    Screen().Overlay = [&keyboard, above = Screen().Overlay](Batch& batch, Vec2 pixels) {
        keyboard.Draw(batch, pixels);
        if (above) above(batch, pixels);
    };
}

}  // namespace engine
