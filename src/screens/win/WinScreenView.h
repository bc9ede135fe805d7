#pragma once

#include "banners/cards/CardList.h"
#include "engine/draw/Image.h"
#include "engine/layout/Fitters.h"
#include "gameplay/modes/ILevelOutcome.h"
#include "screens/win/WinScreenAnimator.h"
#include "screens/win/WinScreenRays.h"
#include "services/modes/IGameModeStrategy.h"
#include "ui/kit/QuellAnimatedButton.h"
#include "ui/themes/ThemedComponents.h"
#include "ui/windows/AbstractWindowView.h"

namespace screens {

/// The visible part of the win screen: the solved board, the features' cards and the buttons.
class WinScreenView final : public ui::AbstractWindowView,
                            public ui::IShowAnimation,
                            public ui::IHideAnimation {
public:
    void Fields(engine::Visitor& visit);

    ui::QuellAnimatedButton& Button(services::WinScreenButtonType type);
    void Apply(const services::ResultLook& look);
    void ApplyLevelPreview(gameplay::WinPicture picture);
    banners::CardList& Cards() { return *_cards; }

    /// Raised when an ad may open. `Land` must be called after the ad.
    engine::Event<> InterPlacementReached;
    /// Lets the board land. Then the buttons and the cards appear.
    void Land();

    void PlayShow(ui::Callback showLogic, ui::Callback onComplete) override;
    void PlayHide(ui::Callback hideLogic, ui::Callback onComplete) override;

private:
    engine::Ref<WinScreenAnimator> _animator;
    engine::Ref<engine::TextureImage> _gamePreview;
    engine::Ref<engine::AspectFitter> _card;  // the card on which the board's picture lies
    engine::Ref<core::LocalizedSdfTextField> _title, _line;
    engine::Ref<WinScreenRays> _rays;
    engine::Ref<engine::Node> _mark, _ownPicture;
    engine::Ref<banners::CardList> _cards;
    engine::Ref<engine::Node> _buttons;  // the buttons, each with the name of its type
    gameplay::WinPicture _picture;
};

}  // namespace screens
