#pragma once

#include "engine/run/Routine.h"
#include "events/core/ui/EventScreen.h"
#include "events/postcard/cards/LevelBubble.h"
#include "events/postcard/cards/Postcard.h"
#include "ui/kit/Pager.h"
#include "ui/windows/SafeAreas.h"

#include <functional>
#include <memory>
#include <optional>
#include <string_view>
#include <vector>

namespace events::postcard {

/// What the latest win brought, as far as the player hasn't seen it.
struct PostcardNews {
    std::optional<CellPlace> Won;  // comes off; none: it was won in an earlier run
    bool IsCardFull = false;
    bool HasRewards = false;  // there is something to show in a popup
};

struct PostcardScreenData {
    EventScreenData Event;
    std::shared_ptr<const PostcardLook> Look;
    PostcardState State;  // as it is now
    PostcardNews News;
    float WinDelay = 0;  // seconds before a full card moves

    std::function<void(const CellPlace& level, engine::Rect& from)> Play;
    /// For the bubble. None: the event shows no boards.
    std::function<std::optional<gameplay::LevelData>(const CellPlace& level)> BoardOf;
    /// The cards have told their news. False: there was nothing to show, and `closed` isn't called.
    std::function<bool(ui::Callback closed)> ShowRewards;
};

/// The screen of a postcard event: a row of cards, whose levels may be played in any order.
class PostcardScreen final : public EventScreen, public ui::IOpen<PostcardScreenData> {
public:
    PostcardScreen() : EventScreen("postcard_click") {}
    void Fields(engine::Visitor& visit);

    std::string ScreenId() const override { return "ge_screen"; }
    void Open(PostcardScreenData data) override;

    void OnResized() override;

protected:
    void OnInit() override;
    void OnSubscribe() override;

private:
    // ---- Cards
    void ShowCards();
    void PlaceParts();
    Postcard* Card(std::size_t card) const;
    std::size_t Shown() const { return static_cast<std::size_t>(_pager->CurrentPage()); }
    bool IsAtEnd() const { return !_chosen && Shown() + 1 == _made.size(); }
    void TurnTo(std::size_t card);
    void OnTurned(bool isAnimated);

    // ---- Levels
    void Choose(std::optional<CellPlace> level);
    void TapCell(const CellPlace& level);
    void TapButton();
    void Play();
    void ShowButton();

    void MarkChosen();

    // ---- News
    void Begin();
    void TellNews();
    void TellFullCard();
    void ShowRewards(std::string_view sound);
    void EndTelling();

    engine::Ref<ui::Pager> _pager;
    engine::Ref<ui::SafeAreaContent> _area;
    engine::Ref<engine::Rect> _cards, _dots;
    engine::Ref<LevelBubble> _bubble;
    engine::Ref<engine::Button>
        _cover;  // over all while something is told; it cuts a look at a full card short
    std::shared_ptr<const engine::Template> _card;

    PostcardScreenData _data;
    std::vector<engine::Ref<Postcard>> _made;  // in the order of the cards; those far away aren't
    std::optional<CellPlace> _chosen;
    engine::RoutineHandle _pause;
    bool _hasBegun = false;
    bool _isTelling = false;  // nothing else can be done meanwhile
};

}  // namespace events::postcard
