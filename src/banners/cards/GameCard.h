#pragma once

#include "banners/cards/CardText.h"
#include "core/localization/LocalizedSdfTextField.h"
#include "core/runtime/FeatureScope.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Image.h"
#include "engine/input/Slider.h"
#include "ui/kit/ProgressBars.h"
#include "ui/windows/WindowContract.h"

#include <memory>

namespace banners {

/// A message that the player has reached something during a level.
struct GameCardData {
    /// What the small card says.
    struct Count {
        CardText Title, Line = {};  // `Line` is below the title; none: no text
        float Progress = 1;         // how full the bar between them is, 0..1
    };
    std::shared_ptr<const core::FeatureContent> Feature = {};
    std::shared_ptr<const engine::Sprite> Icon = {};
    CardText Message, Line = {};  // the text of the message, and smaller text below it
    Count Before, After;          // before the icon lands on the small card, and after it
};

/// A message over the board. The ring around the message's icon fills, and the icon flies to a small card at
/// the screen's upper edge. The card counts on, and then it disappears. The player can go on playing, because
/// touches go through the message.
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
    void Tell(const GameCardData::Count& count);

    engine::Ref<engine::CanvasGroup> _message, _card, _count;
    engine::Ref<engine::Image> _messageIcon, _cardIcon;
    engine::Ref<ui::RoundedProgressBar> _ring;
    engine::Ref<engine::Node> _check;  // a check mark, which appears where the icon was
    engine::Ref<core::LocalizedSdfTextField> _messageText, _messageLine, _title, _line;
    engine::Ref<engine::Slider> _bar;
};

}  // namespace banners
