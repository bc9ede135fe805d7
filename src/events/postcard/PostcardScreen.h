#pragma once

#include "events/core/ui/EventScreen.h"
#include "events/postcard/LevelPreview.h"
#include "ui/kit/Pager.h"
#include "ui/windows/SafeAreas.h"

#include <functional>
#include <memory>
#include <optional>
#include <vector>

namespace events::postcard {

/// What the latest win brought, and the player hasn't seen yet.
struct PostcardNews {
    std::optional<CellPlace> Won;  // the cell that falls off; none: it was won in an earlier run
    bool IsCardFull = false;
    bool HasRewards = false;  // a popup with awards follows
};

struct PostcardScreenData {
    EventScreenData Event;
    std::shared_ptr<const PostcardLook> Look;
    PostcardState State;  // the player's progress, with the latest win
    PostcardNews News;
    float WinDelay = 0;                          // seconds before the animation of a full card
    ILevelPreviewController* Preview = nullptr;  // none: the event has no preview of its levels

    std::function<void(const CellPlace& level, engine::Rect& button)> Play;
    /// Opens the popup with awards after the animation. Returns false if there was nothing to show; `closed`
    /// isn't called then.
    std::function<bool(ui::Callback closed)> ShowRewards;
};

/// The screen of a postcard event: a row of cards. The levels of a card may be played in any order.
class PostcardScreen final : public EventScreen, public ui::IOpen<PostcardScreenData> {
public:
    PostcardScreen() : EventScreen("postcard_click") {}
    void Fields(engine::Visitor& visit);

    std::string ScreenId() const override { return "ge_screen"; }
    void Open(PostcardScreenData data) override;

    void OnResized() override { PlaceParts(); }

protected:
    void OnInit() override;
    void OnSubscribe() override;
    void OnUnsubscribe() override { _preview.Unsubscribe(); }
    void OnUnload() override;
    void OnEscape() override;

private:
    // ---- Cards
    void ShowCards();
    void PlaceParts();
    Postcard* Card(std::size_t card) const;
    std::size_t Shown() const { return static_cast<std::size_t>(_pager->CurrentPage()); }
    void TurnTo(std::size_t card);
    void OnTurned();

    // ---- Levels
    void Choose(std::optional<CellPlace> level);
    void TapCell(const CellPlace& level);
    void TapButton();
    void ShowButton();
    void Play();

    void MarkChosen();

    // ---- The latest win
    void Begin();
    void TellNews();
    void TellFullCard();
    void ShowRewards();

    engine::Ref<ui::Pager> _pager;
    engine::Ref<ui::SafeAreaContent> _area;
    engine::Ref<engine::Rect> _cards, _dots;
    engine::Ref<engine::Node> _cover;  // active while an animation is running: it takes all taps
    std::shared_ptr<const engine::Template> _card;

    PostcardScreenData _data;
    // The cards that exist, in their order; none for cards that are far from the view.
    std::vector<engine::Ref<Postcard>> _made;
    std::optional<CellPlace> _chosen;
    LevelPreview _preview;
    bool _hasBegun = false;
    bool _waitsForTutorial = false;  // the tutorial of the first visit is open
};

}  // namespace events::postcard
