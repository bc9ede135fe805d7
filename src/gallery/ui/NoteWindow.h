#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/data/Keys.h"
#include "ui/kit/QuellAnimatedButton.h"
#include "ui/windows/AbstractWindowViewController.h"

#include <string>

namespace gallery {

/// The example in docs/new-window.md: a popup that shows a text until the player closes it.
class NoteWindow final : public ui::AbstractWindowViewController, public ui::IOpen<engine::TextKey> {
public:
    void Fields(engine::Visitor& visit);

    std::string ScreenId() const override { return "note"; }
    void Open(engine::TextKey textKey) override { _text->SetKey(textKey); }

protected:
    void OnInit() override;

private:
    engine::Ref<core::LocalizedSdfTextField> _text;
    engine::Ref<ui::QuellAnimatedButton> _done;
};

}  // namespace gallery
