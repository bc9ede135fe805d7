#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "core/runtime/FeatureScope.h"
#include "engine/data/Keys.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Image.h"
#include "engine/layout/Rect.h"
#include "ui/kit/ProgressBars.h"
#include "ui/windows/WindowContract.h"

#include <memory>
#include <string>
#include <vector>

namespace banners {

/// A text of the message, by its key, with the values that are put into it.
struct CardText {
    engine::TextKey Key;
    std::vector<std::string> Values = {};
};

/// A message that the player has reached something during a level.
struct GameCardData {
    std::shared_ptr<const core::FeatureContent> Feature = {};
    std::shared_ptr<const engine::Sprite> Icon = {};
    CardText Message;        // the text of the message, such as "+40 points"
    CardText Before, After;  // the title of the small card, before and after the icon lands on it
    CardText Line = {};      // smaller text below the title; none: no text
};

/// A message over the board. The ring around the message's icon fills, and the icon flies to a small card at
/// the screen's upper edge. The card's text changes, and then the card disappears. The player can go on
/// playing, because touches go through the message.
///
///     banners::GameCard::Show({.Icon = …, .Message = {…}, .Before = {…}, .After = {…}}, [] { … });
class GameCard final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// Shows a message over the top window, which is the game's during a level. If another message is there,
    /// the new one waits. `onDone` is always called once, even if the window closes before.
    static void Show(GameCardData data, ui::Callback onDone = {});
    /// Shows a message over this node, which must cover the screen.
    static void ShowOver(engine::Node& screen, GameCardData data, ui::Callback onDone = {});

    void OnDestroy() override;

private:
    void Play(const GameCardData& data, ui::Callback onDone);

    engine::Ref<engine::CanvasGroup> _message, _card;
    engine::Ref<engine::Image> _messageIcon, _cardIcon;
    engine::Ref<ui::RoundedProgressBar> _ring;
    engine::Ref<engine::Node> _check;  // a check mark, which appears where the icon was
    engine::Ref<core::LocalizedSdfTextField> _messageText, _title, _line;
};

}  // namespace banners
