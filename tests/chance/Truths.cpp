#include "tests/chance/Truths.h"

#include "awards/state/AwardsManager.h"
#include "awards/ui/AwardShelf.h"
#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationController.h"
#include "core/runtime/FeatureScope.h"
#include "engine/base/Clock.h"
#include "engine/debug/Player.h"
#include "engine/device/Device.h"
#include "engine/draw/Masks.h"
#include "engine/layout/Rect.h"
#include "engine/net/Reachability.h"
#include "engine/scene/Scenes.h"
#include "engine/text/Label.h"
#include "events/core/api/EventsController.h"
#include "events/core/levels/EventsCoreGameModeStrategy.h"
#include "events/map/MapProgress.h"
#include "gameplay/board/GameBoard.h"
#include "gameplay/modes/ILevelOutcome.h"
#include "gameplay/records/GameProfileManager.h"
#include "gameplay/records/GameSaveDataManager.h"
#include "screens/menu/MainMenuWindowController.h"
#include "services/popups/PopupTurns.h"
#include "tests/chance/Makers.h"
#include "tournaments/TournamentsFacade.h"
#include "tournaments/ui/StandingsCard.h"
#include "tournaments/ui/StandingsList.h"
#include "ui/popups/FinishPopup.h"
#include "ui/popups/QuellPopup.h"
#include "ui/windows/IWindowsManager.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <vector>

namespace chance {

namespace {

using engine::Format;
using engine::Node;
using Lies = std::vector<std::string>;

template <class T>
T& Get() {
    return *core::ProjectContext::GetInstance<T>();
}

/// Whether the node's middle is on the screen, and nothing cuts it off, such as the edge of a list.
bool IsOnScreen(const Node& node) {
    const engine::Vec2 middle = engine::MiddleOf(node),
                       size = engine::Device().Size() / engine::Device().Scale();
    const auto isWithin = [&](engine::Vec2 center, engine::Vec2 whole) {
        const engine::Vec2 away = middle - center;
        return std::abs(away.X) < whole.X / 2 && std::abs(away.Y) < whole.Y / 2;
    };
    for (const Node* view = &node; view; view = view->Parent()) {
        const bool cuts = view->Get<engine::ClipRect>();
        if (cuts && !isWithin(engine::MiddleOf(*view), view->Get<engine::Rect>()->Size())) return false;
    }
    return isWithin(size / 2, size);
}

/// The nodes with this path that the player sees in the window on top.
std::vector<Node*> Seen(std::string_view path) {
    const Node* window = Get<ui::IWindowsManager>().GetTop()->GetView();
    auto nodes = engine::FindAllShown(path);
    std::erase_if(nodes, [&](const Node* node) {
        if (!IsOnScreen(*node)) return true;
        while (node && node != window) node = node->Parent();
        return !node;
    });
    return nodes;
}

constexpr long None = -1;  // a text without a number

/// The number in a text. Arabic texts have their own digits. Tags may contain digits, too.
long NumberIn(std::string_view text) {
    long number = None;
    bool isInTag = false;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '<' || text[i] == '>') isInTag = text[i] == '<';
        const bool isArabic = text[i] == '\xD9' && i + 1 < text.size();
        const int digit = isArabic ? static_cast<unsigned char>(text[++i]) - 0xA0 : text[i] - '0';
        if (!isInTag && digit >= 0 && digit <= 9) number = std::max(number, 0L) * 10 + digit;
    }
    return number;
}

/// The number that the player reads on this node.
long NumberOn(const Node& node) {
    const auto* label = node.Get<engine::Label>();
    if (label && label->Color.A > 0) return NumberIn(label->Text);
    for (const auto& child : node.Children()) {
        const long number = child->Active() ? NumberOn(*child) : None;
        if (number != None) return number;
    }
    return None;
}

// ---- Numbers

constexpr long Anything = -2;  // nobody knows what stands there

long NextLevel() {
    return Get<gameplay::GameProfileManager>().NextLevelNumber();
}

long ThisLevel() {
    const auto game = Get<gameplay::ILevelOutcome>().CurrentGame();
    const auto* board = engine::FindFirst<gameplay::GameBoard>();
    const bool isPlayed = board && board->Rules() && !board->NoArrowsLeft();
    return isPlayed && game && game->GameMode() == gameplay::GameMode::Default ? NextLevel() : Anything;
}

long ArrowsLeft() {
    const auto* level = Get<gameplay::GameSaveDataManager>().Model();
    return level ? static_cast<long>(level->Arrows.size()) - level->SolvedArrows() : Anything;
}

long Hints() {
    return Get<gameplay::GameProfileManager>().HintsCount();
}

long LevelsToGo() {
    return Get<tournaments::TournamentsFacade>().Standings().LevelsToGo;
}

long NewAwards() {
    return Get<awards::AwardsManager>().NewCount();
}

/// A text with a number, and what the number must be. Numbers below `Least` aren't written in digits.
constexpr struct {
    const char* Text;
    long (*Is)();
    long Least = 0;
} Numbers[] = {
    {"main_screen/safe_area/content/start/face/lines/note", &NextLevel},
    {"win_screen/safe_area/buttons/next/face/lines/note", &NextLevel},
    {"game_window/content/nav_bar/header/title", &ThisLevel},
    {"counter/number", &ArrowsLeft},
    {"boosters/hint/face/badge", &Hints, 1},
    {"tournaments_calibration/frame/safe_area/body/texts/levels", &LevelsToGo, 2},
    {"frame/safe_area/panel/play/face/lines/note", &NextLevel},  // of the tournament
    {"me/news_badge/pill/number", &NewAwards},
    {"awards/badge", &NewAwards},
};

void ReadNumbers(Lies& lies) {
    for (const auto& [text, is, least] : Numbers) {
        for (const Node* node : Seen(text)) {
            const long says = NumberOn(*node), expected = is();
            if (expected == Anything || says == (expected < least ? None : expected)) continue;
            lies.push_back(Format("{0} says {1}, and there are {2}", text, says, expected));
        }
    }
}

/// The hearts above a level.
void CountHearts(Lies& lies) {
    const auto* save = core::ProjectContext::TryGetInstance<gameplay::GameSaveDataManager>();
    if (Seen("stats/lives").empty() || !save || !save->Model()) return;
    long hearts = 0;
    for (const char* place : {"lives/1/full", "lives/2/full", "lives/3/full"}) hearts += !Seen(place).empty();
    if (hearts != std::min<long>(save->LivesRemaining(), 3))
        lies.push_back(Format("{0} hearts, but {1} lives", hearts, save->LivesRemaining()));
}

// ---- Tournaments

/// Each row has the points of its place on one of the boards, and each board has a tab.
void ReadStandings(Lies& lies) {
    const auto boards = Get<tournaments::TournamentsFacade>().Standings().Boards;
    const auto lists = Get<ui::IWindowsManager>().GetTop()->GetView()->AllBelow<tournaments::StandingsList>();
    if (lists.empty()) return;
    const std::size_t tabs = Seen("tabs/segments/segment").size();
    if (tabs != boards.size() && tabs + boards.size() != 1)
        lies.push_back(Format("{0} tabs for {1} boards", tabs, boards.size()));
    if (std::ranges::any_of(lists, &tournaments::StandingsList::IsMoving)) return;
    for (const Node* row : Seen("row")) {
        const Node *place = row->Find("place"), *points = row->Find("texts/points");
        if (!place || !points) continue;
        const auto isTrue = [at = NumberOn(*place), has = NumberOn(*points)](const auto& board) {
            return at > 0 && at <= std::ssize(board.Rows) && board.Rows[at - 1].Points == has;
        };
        if (!std::ranges::any_of(boards, isTrue))
            lies.push_back(Format("{0} points on place {1}", NumberOn(*points), NumberOn(*place)));
    }
}

// ---- Awards

/// What stands on the open shelves isn't news any more.
void ReadAwards(Lies& lies) {
    const auto news = Get<awards::AwardsManager>().NewAwards();
    if (news.empty()) return;
    const Node& window = *Get<ui::IWindowsManager>().GetTop()->GetView();
    for (const awards::AwardCell* cell : window.AllBelow<awards::AwardCell>()) {
        const bool isSeen = cell->GetNode().ActiveInTree() && IsOnScreen(cell->GetNode());
        if (isSeen && news.contains(cell->Award().Id))
            lies.push_back(Format("the award {0} is seen, and still counts as new", cell->Award().Id));
    }
}

// ---- Words

/// All texts that the player reads in the window on top.
std::vector<const engine::Label*> SeenLabels() {
    std::vector<const engine::Label*> labels;
    for (const auto* label : Get<ui::IWindowsManager>().GetTop()->GetView()->AllBelow<engine::Label>()) {
        const Node& node = label->GetNode();
        if (node.ActiveInTree() && label->Color.A > 0 && IsOnScreen(node)) labels.push_back(label);
    }
    return labels;
}

/// "You're offline" is only said while it is true. A message stays until the player has closed it.
void ReadOffline(Lies& lies) {
    const auto* top = Get<ui::IWindowsManager>().GetTop();
    if (engine::IsOffline() || dynamic_cast<const ui::QuellPopupController*>(top)) return;
    const auto says = Get<core::LocalizationController>().GetValueByKey("um_no_internet_popup_title"_text);
    if (std::ranges::count(SeenLabels(), says, &engine::Label::Text))
        lies.push_back("there is a network, but " + top->ScreenId() + " says: " + says);
}

/// The names of a tournament and of live events are those of the running ones. Only the card after a level
/// keeps what it says when its tournament ends, and a popup tells how an event has ended.
void ReadNames(Lies& lies) {
    if (dynamic_cast<const ui::FinishPopup*>(Get<ui::IWindowsManager>().GetTop())) return;
    const auto& texts = Get<core::LocalizationController>();
    const auto nameIn = [&](const core::FeatureContent* content) {
        if (!content) return std::string();
        const bool isTournament = content->TextPrefix.starts_with("tournaments");
        const std::string* name =
            content->FindText(isTournament ? "tournaments_leaderboards_title" : content->TextPrefix + "title",
                texts.GetActual());
        return name ? *name : "";
    };
    const std::string tournament =
        nameIn(Get<tournaments::TournamentsFacade>().Standings().Look.Content.get());
    std::vector names{tournament};
    for (const auto& event : Get<events::EventsController>().Events()) {
        if (event) names.push_back(nameIn(event->Content().Feature().get()));
    }
    for (const engine::Label* label : SeenLabels()) {
        const auto* scope = core::FeatureScope::Of(label->GetNode());
        if (label->GetNode().InParents<tournaments::StandingsCard>()) scope = nullptr;
        const bool isName = scope && !label->Text.empty() && label->Text == nameIn(scope->Content().get());
        const bool isNameless =
            !tournament.empty() && label->Text == texts.GetValueByKey("tournaments_promo_widget_title"_text);
        if (isNameless || (isName && !std::ranges::count(names, label->Text)))
            lies.push_back("nothing that runs is called " + label->Text);
    }
}

// ---- Events

void ReadEventLevels(Lies& lies) {
    const auto check = [&lies](const events::EventPlayRequest& level) {
        if (level.LevelNum != Makers::NumberOf(level.LevelId))
            lies.push_back(Format("level {0} is '{1}'", level.LevelNum, level.LevelId));
    };
    const auto game = Get<gameplay::ILevelOutcome>().CurrentGame();
    if (const auto* level = dynamic_cast<const events::EventsCoreGameData*>(game.get()))
        check(level->Request);
    for (const auto& event : Get<events::EventsController>().Events()) {
        const auto* map = event ? dynamic_cast<const events::map::MapProgress*>(&event->Progress()) : nullptr;
        const auto next = map ? map->NextLevel() : std::nullopt;
        if (!next) continue;
        check(*next);
        // In a level, the last arrow has left some seconds before the win counts.
        const auto* played = core::ProjectContext::TryGetInstance<gameplay::GameSaveDataManager>();
        if (next->Progress == 0 || (played && played->Model())) continue;
        if (next->LevelMode == events::EventLevelMode::Self && !IsSaved(*event, *next))
            lies.push_back(Format("level '{0}' looks begun, but nothing is saved", next->LevelId));
    }
}

constexpr struct {
    void (*Read)(Lies&);
    int Patience = 120;  // frames for which the screen may be wrong
} All[] = {{&ReadNumbers},
    {&CountHearts},
    {&ReadStandings},
    {&ReadAwards},
    {&ReadOffline, 360},
    {&ReadNames},
    {&ReadEventLevels}};

}  // namespace

void Truths::AfterFrame(bool hasStarted) {
    constexpr std::int64_t pause = 10, longest = 120;  // frames
    const std::int64_t now = engine::Clock().Frame;
    const auto* windows = core::ProjectContext::TryGetInstance<ui::IWindowsManager>();
    if (now % pause != 0 || !windows) return;
    const auto* top = windows->GetTop();
    _hasOpened |= top != nullptr;
    std::map<std::string, std::int64_t> before;
    before.swap(_lies);
    const auto note = [&](const std::string& lie, std::int64_t patience) {
        const auto known = before.find(lie);
        const std::int64_t since = _lies[lie] = known == before.end() ? now : known->second;
        if (now - since == patience) _diary.Fault(lie);
    };
    if (windows->TakesPresses() && top) {
        for (const auto& [read, patience] : All) {
            Lies lies;
            if (hasStarted) read(lies);
            for (const std::string& lie : lies) note(lie, patience);
        }
    } else if (windows->TakesPresses() && _hasOpened) {
        note("the screen is empty", longest);
    }
    const bool isInMenu =
        windows->TakesPresses() && dynamic_cast<const screens::MainMenuWindowController*>(top);
    _restsInMenu = isInMenu ? _restsInMenu + pause : 0;
    if (_restsInMenu < longest) return;
    _restsInMenu = 0;
    if (Get<services::PopupTurns>().TryShow(services::PopupPlace::MainScreen))
        _diary.Fault("nobody opened the popup that waits: " + windows->GetTop()->ScreenId());
}

}  // namespace chance
