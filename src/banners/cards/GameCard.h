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

/// A text with its values, in the player's language.
struct CardText {
    engine::TextKey Key;
    std::vector<std::string> Values = {};
};

/// What is said over the board when something was reached in the middle of a level.
struct GameCardData {
    std::shared_ptr<const core::FeatureContent> Feature = {};
    std::shared_ptr<const engine::Sprite> Icon = {};
    CardText Message;        // such as "+40 points"
    CardText Before, After;  // in the card, until the icon has landed and from then on
    CardText Line = {};      // a smaller one below; none: no line
};

/// A message over the board. The ring around its icon fills, and the icon flies into a small card at the
/// screen's upper edge, which counts on and goes. The player plays on meanwhile: touches go through.
///
///     banners::GameCard::Show({.Icon = …, .Message = {…}, .Before = {…}, .After = {…}}, [] { … });
class GameCard final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// Over the window on top, which is the game's while a level is played. One at a time: others wait for
    /// it. Each reports its end once, also when the window closes before.
    static void Show(GameCardData data, ui::Callback onDone = {});
    /// The same over a node that covers the screen.
    static void ShowOver(engine::Node& screen, GameCardData data, ui::Callback onDone = {});

    void OnDestroy() override;

private:
    void Play(const GameCardData& data, ui::Callback onDone);

    engine::Ref<engine::CanvasGroup> _message, _card;
    engine::Ref<engine::Image> _messageIcon, _cardIcon;
    engine::Ref<ui::RoundedProgressBar> _ring;
    engine::Ref<engine::Node> _check;  // where the icon was
    engine::Ref<core::LocalizedSdfTextField> _messageText, _title, _line;
};

}  // namespace banners
