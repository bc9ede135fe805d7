#include "engine/base/Singletons.h"
#include "engine/data/Types.h"
#include "engine/draw/Screen.h"
#include "engine/scene/TemplateDefaults.h"
#include "engine/text/SoftKeyboard.h"
#include "engine/text/TextInput.h"

namespace engine {

namespace {

/// A line that shrinks to fit has neighbours: one that is too long even then ends in dots, not upon them.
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
