#pragma once

#include "events/postcard/ILevelPreviewController.h"
#include "events/postcard/cards/Postcard.h"

namespace events::postcard {

/// Tells the game's preview of levels what happens on the screen of a postcard event. If there is no preview,
/// the functions do nothing.
class LevelPreview {
public:
    void Open(ILevelPreviewController* preview, engine::Node& screen);
    void Close();

    /// The screen takes taps, or another window is above it.
    void Subscribe(std::function<void()> click);
    void Unsubscribe();

    /// The level in this cell is chosen.
    void Choose(const CellPlace& place, const CellState& cell, const Postcard& card);
    void ShowChosen();
    /// A cell was tapped. `isOther`: it wasn't the chosen one. A second tap on the same cell hides the
    /// preview, and a third one shows it again.
    void TapCell(bool isOther);
    /// Another card is in view now. The preview belongs to the card of its level.
    void TurnTo(std::size_t card);
    void Hide();

private:
    engine::Ref<ILevelPreviewController> _preview;
    const PostcardCell* _cell = nullptr;  // the chosen cell, only to compare it
    std::string _levelId;
};

}  // namespace events::postcard
