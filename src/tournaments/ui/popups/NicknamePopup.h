#pragma once

#include "engine/text/TextInput.h"
#include "tournaments/ui/popups/PopupFrame.h"

#include <optional>

namespace tournaments {

struct NicknameData {
    TournamentsFacade* Tournaments = nullptr;
    PopupFrame Frame;
};

/// Asks for the player's name in the standings. The name can be changed later, but not removed.
class NicknamePopup final : public ui::AbstractWindowViewController, public ui::IOpen<NicknameData> {
public:
    void Fields(engine::Visitor& visit);

    std::string ScreenId() const override { return "tournaments_change_nickname_popup"; }
    void Open(NicknameData data) override;

    void OnLate(float) override;

protected:
    void OnInit() override;
    void OnEscape() override { Leave(); }

private:
    void Save();
    void Leave();

    engine::Ref<engine::TextInput> _input;
    engine::Ref<engine::Label> _typed;  // shows what is in `_input`
    // Shows the present name while the player hasn't typed a new one.
    engine::Ref<core::LocalizedSdfTextField> _placeholder;
    engine::Ref<ui::QuellAnimatedButton> _save, _cross;
    engine::Ref<engine::Rect> _place;  // the part of the screen above the keyboard
    engine::Ref<engine::Node> _description;
    std::optional<NicknameData> _data;
};

}  // namespace tournaments
