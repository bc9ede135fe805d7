#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "ui/kit/QuellAnimatedButton.h"
#include "ui/windows/AbstractWindowViewController.h"

#include <string>

namespace proverb {

/// Shows a saying until the player closes it.
class ProverbWindow final : public ui::AbstractWindowViewController, public ui::IOpen<std::string> {
public:
    void Fields(engine::Visitor& visit);

    std::string ScreenId() const override { return "proverb"; }
    void Open(std::string saying) override { _saying->SetKey("proverb_saying"_text, {std::move(saying)}); }

protected:
    void OnInit() override;

private:
    engine::Ref<core::LocalizedSdfTextField> _saying;
    engine::Ref<ui::QuellAnimatedButton> _done;
};

}  // namespace proverb
