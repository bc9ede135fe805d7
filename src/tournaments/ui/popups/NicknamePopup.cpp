#include "tournaments/ui/popups/NicknamePopup.h"

#include "core/localization/AsWritten.h"
#include "engine/draw/Canvas.h"

#include <utility>

namespace tournaments {

void NicknamePopup::Fields(engine::Visitor& visit) {
    AbstractWindowViewController::Fields(visit);
    VISIT(_input, _typed, _placeholder, _save, _cross, _place, _description);
}

void NicknamePopup::OnInit() {
    // The fonts have no emojis. A name of nothing else would leave the player's row empty.
    _input->Accepts = [this](char32_t character) {
        constexpr char32_t emojiLink = 0x200D, emojiColors = 0xFE0F;  // invisible parts of emojis
        const auto& font = _placeholder->Get<engine::Label>()->Font;
        return character != emojiLink && character != emojiColors && (!font || font->Has(character));
    };
    // Other alphabets have spaces of their own. A name of nothing else would leave the row empty, too.
    _input->Changed.Add(
        *this, [this](const std::string&) { _save->SetInteractable(_typed->DrawnBounds().Width > 0); });
    _save->OnClick.Add(*this, &NicknamePopup::Save);
    _cross->OnClick.Add(*this, &NicknamePopup::Leave);
}

void NicknamePopup::Open(NicknameData data) {
    _data = std::move(data);
    const ui::ContentPopupData look = _data->Frame.Data();
    Get<core::FeatureScope>()->Use(look.Feature);
    Get<engine::Canvas>()->Order = look.SortingOrder;
    const std::string name = _data->Tournaments->Nickname();
    if (name.empty()) {
        _placeholder->SetKey("tournaments_nickname_popup_placeholder"_text);
    } else {
        core::ShowAsWritten(*_placeholder, name);
    }
    _input->SetValue("");
    _save->SetInteractable(false);
}

void NicknamePopup::OnLate(float) {
    constexpr float enough = 316;
    _description->SetActive(_place->Height() >= enough);
}

void NicknamePopup::Save() {
    const std::string name = _input->Value();
    Manager().Back();
    _data->Tournaments->SetNickname(name);
}

void NicknamePopup::Leave() {
    Manager().Back();
    _data->Frame.Report("close");
}

}  // namespace tournaments
