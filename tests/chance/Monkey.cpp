#include "tests/chance/Monkey.h"

#include "core/container/ProjectContext.h"
#include "engine/base/Format.h"
#include "engine/debug/Script.h"
#include "engine/device/Profiles.h"
#include "engine/device/RawInput.h"
#include "engine/input/HitTest.h"
#include "engine/input/PointerEvents.h"
#include "engine/layout/Rect.h"
#include "engine/net/Http.h"
#include "engine/net/LocalServers.h"
#include "engine/scene/Scenes.h"
#include "gameplay/board/GameBoard.h"
#include "gameplay/records/GameProfileManager.h"
#include "tests/shell/StartedGame.h"
#include "ui/windows/IWindowsManager.h"

#include <algorithm>
#include <vector>

namespace chance {

namespace {

using engine::Format;
using engine::Node;
using engine::Vec2;

constexpr const char* Servers[] = {
    "/tournaments/timestamp", "/tournaments", "/liveops", "/awards", "/api/v1/dc-content", "/api/v2", "/"};
/// What the tournaments' server can be told, with the usual number and another one.
constexpr struct {
    const char* Name;
    int Usual, Other;
} Tournaments[] = {{"bare", 0, 1},
    {"boards", 1, 2},
    {"boards", 1, 2},
    {"busy", 0, 1},
    {"forgets", 0, 1},
    {"milliseconds", 0, 1},
    {"rivals", 49, 5},
    {"silent", 0, 1}};
constexpr const char* SoundAds = R"({"interstitial": {"opensAfter": 0.3, "seconds": 3, "closes": true},
    "rewarded": {"opensAfter": 0.3, "seconds": 5, "closes": true}, "delays": {}})";

void AddClickable(const Node& node, std::vector<const Node*>& found) {
    if (!node.Active()) return;
    for (const auto& component : node.Components()) {
        if (!dynamic_cast<const engine::PointerClick*>(component.get())) continue;
        if (node.Get<engine::Rect>()) found.push_back(&node);
        break;
    }
    for (const auto& child : node.Children()) AddClickable(*child, found);
}

bool IsInReach(const Node& node) {
    const engine::Vec2 middle = engine::MiddleOf(node) * engine::Device().Scale();
    for (const Node* hit = engine::HitTest(middle).Node; hit; hit = hit->Parent()) {
        if (hit == &node) return true;
    }
    return false;
}

/// A level is going on, and nothing covers it.
bool CanPlay() {
    const auto* board = engine::FindFirst<gameplay::GameBoard>();
    if (!board || !board->Rules() || board->NoArrowsLeft()) return false;
    const Node* hit = engine::HitTest(engine::MiddleOf(board->GetNode()) * engine::Device().Scale()).Node;
    return hit && hit->InParents<gameplay::GameBoard>() == board;
}

void SetAds(const std::string& answers) {
    shell::StartedGame::Answer(platform::AndroidModule::Ads, answers);
}

}  // namespace

void Monkey::Act() {
    struct Deed {
        int Weight;
        void (Monkey::*Do)();
    };
    constexpr Deed deeds[] = {
        {40, &Monkey::TapSomething},
        {4, &Monkey::TapTwoAtOnce},
        {15, &Monkey::PlayOnBoard},
        {30, &Monkey::GoOn},
        {5, &Monkey::Drag},
        {6, &Monkey::Leave},
        {8, &Monkey::MeetAMoment},
        {3, &Monkey::LookAround},
        {1, &Monkey::AskForVideo},
        {1, &Monkey::ChangeClock},
        {3, &Monkey::SpoilServer},
        {1, &Monkey::LoseNetwork},
        {1, &Monkey::SpoilAds},
    };
    (this->*_dice.ByWeight(deeds).Do)();
    if (_dice.Happens(0.7f)) _app.Run(_dice.Range(0, _dice.Happens(0.2f) ? 5.0f : 0.8f));
}

std::string Monkey::Play(const std::string& script) {
    _tell(script);
    const auto played = engine::Scripts().Play(script, "chance");
    return played ? "" : played.Fault();
}

Vec2 Monkey::Anywhere() {
    const Vec2 size = engine::Device().Size() / engine::Device().Scale();
    return {_dice.Range(0, size.X), _dice.Range(0, size.Y)};
}

const Node* Monkey::SomethingToTap() {
    std::vector<const Node*> found;
    for (const Node* top : engine::Scenes().Tops()) AddClickable(*top, found);
    for (int tries = 0; tries < 10 && !found.empty(); ++tries) {
        const Node* node = _dice.OneOf(found);
        if (IsInReach(*node)) return node;
    }
    return nullptr;
}

void Monkey::TapSomething() {
    if (_dice.Happens(0.15f)) {
        const Vec2 at = Anywhere();
        _tell(Format("tap {0:0} {1:0}", at.X, at.Y));
        return _app.Tap(at);
    }
    if (_dice.Happens(0.15f)) {
        _tell("back");
        return _app.Back();
    }
    const Node* node = SomethingToTap();
    if (!node) return;
    _tell("tap " + node->Path());
    const Vec2 at = engine::MiddleOf(*node);
    _app.Tap(at);
    if (_dice.Happens(0.1f)) _app.Tap(at);  // in a hurry
}

void Monkey::TapTwoAtOnce() {
    const Node* first = SomethingToTap();
    const Node* second = SomethingToTap();
    if (!first || !second) return;
    _tell("tap " + first->Path() + " and " + second->Path());
    const Vec2 one = engine::MiddleOf(*first), other = engine::MiddleOf(*second);
    _app.Press(one, 1);
    _app.Press(other, 2);
    _app.Release(one, 1);
    _app.Release(other, 2);
}

void Monkey::PlayOnBoard() {
    if (!CanPlay()) return TapSomething();
    constexpr const char* moves[] = {"release", "release", "mistake", "solve", "fumble 3"};
    (void)Play(_dice.OneOf(moves));  // there may be no such arrow
}

void Monkey::Drag() {
    if (_dice.Happens(0.3f)) {
        _tell("turn");
        return _app.Device().Turn();
    }
    const Vec2 from = Anywhere(), to = Anywhere();
    _tell(Format("drag {0:0} {1:0} {2:0} {3:0}", from.X, from.Y, to.X, to.Y));
    _app.Drag(from, to, _dice.Range(0.03f, 0.5f));
}

void Monkey::Leave() {
    if (_dice.Happens(0.3f)) {  // a call comes: the game is still seen, but somebody else has the focus
        _tell("a call");
        engine::Device().Focus.Raise(false);
        _app.Run(_dice.Range(0, 3));
        return engine::Device().Focus.Raise(true);
    }
    constexpr double lengths[] = {0.1, 5, 5, 60, 1000, 4 * 3600, 24 * 3600, 3 * 24 * 3600};
    const double seconds = _dice.OneOf(lengths) * _dice.Range(0.5f, 1);
    _tell(Format("background {0:0.0}", seconds));
    _app.Background(seconds);
}

void Monkey::MeetAMoment() {
    constexpr double frame = 1.0 / 60, longest = 1;
    TapSomething();
    const auto isMoving = [] {
        const auto* windows = core::ProjectContext::TryGetInstance<ui::IWindowsManager>();
        return windows && !windows->TakesPresses();
    };
    for (double time = 0; time < longest && !isMoving(); time += frame) _app.Step();
    _app.Run(_dice.Range(0, 0.4f));
    LetSomethingHappen();
}

void Monkey::LetSomethingHappen() {
    _tell("in this moment");
    constexpr void (Monkey::*deeds[])() = {&Monkey::Leave,
        &Monkey::Leave,
        &Monkey::SpoilServer,
        &Monkey::LoseNetwork,
        &Monkey::SpoilAds,
        &Monkey::ChangeTournaments,
        &Monkey::EndFaults,
        &Monkey::SendAward,
        &Monkey::TapSomething,
        &Monkey::Drag};
    (this->*_dice.OneOf(deeds))();
}

void Monkey::ChangeClock() {
    constexpr double jumps[] = {-30, -2, 1, 26};
    const double hours = _dice.OneOf(jumps);
    _tell(Format("the clock is set by {0:0.0} hours", hours));
    _app.Time().Utc = _app.Time().Utc + engine::Duration::Seconds(hours * 3600);
    TellTime(_app.Time());
}

void Monkey::SpoilServer() {
    constexpr const char* faults[] = {"fine",
        "fine",
        "late 0.5",
        "late 2",
        "cut",
        "stalled",
        "wrong",
        "status 500",
        "status 404",
        "status 304",
        "status 200"};
    if (_dice.Happens(0.3f)) {
        (void)Play(_dice.Happens(0.5f) ? "offline" : "online");
    } else if (_dice.Happens(0.2f)) {
        ChangeTournaments();
    } else {
        const std::string fault = _dice.OneOf(faults);
        (void)Play(Format("server {0} {1}", _dice.OneOf(Servers), fault));
    }
}

void Monkey::LoseNetwork() {
    const bool isHalfHere = _dice.Happens(0.5f);
    (void)Play(isHalfHere ? "server / stalled" : "server / late 15");
    if (engine::RequestsUnderWay() == 0) TapSomething();
    for (int frames = 30; frames > 0 && engine::RequestsUnderWay() == 0; --frames) _app.Step();
    _app.Run(isHalfHere ? 0.02 : _dice.Range(0, 3));  // frames wait long for the other half
    (void)Play("offline");
    _app.Run(_dice.Range(0, 8));
    (void)Play("online\nserver / fine");
    _app.Run(_dice.Range(0, 8));
}

void Monkey::ChangeTournaments() {
    const auto& [name, usual, other] = _dice.OneOf(Tournaments);
    (void)Play(Format("server /tournaments {0} {1}", name, _dice.Happens(0.4f) ? usual : other));
}

/// An award of an earlier month, from the player's other device.
void Monkey::SendAward() {
    constexpr const char* awards[] = {"202605", "202606", "202607", "202607042 silver 2", "202607181 gold 1"};
    (void)Play(Format("server /awards \"give {0}\"", _dice.OneOf(awards)));
}

void Monkey::SpoilAds() {
    constexpr const char* answers[] = {SoundAds,
        SoundAds,
        R"({"delays": {"VARewardedStateChanged": 7}})",
        R"({"interstitial": {"isReady": false}, "rewarded": {"isReady": false}})",
        R"({"interstitial": {"accepts": false}, "rewarded": {"accepts": false}})",
        R"({"interstitial": {"fills": false}, "rewarded": {"fills": false}})",
        R"({"interstitial": {"fills": false, "forgets": true}, "rewarded": {"fills": false, "forgets": true}})"};
    const char* answer = _dice.OneOf(answers);
    _tell(std::string("ads are now ") + answer);
    SetAds(answer);
}

engine::TestApp::Options Monkey::AnyDevice(Dice& dice, std::uint64_t seed, std::string data) {
    constexpr const char* languages[] = {"en-US", "de-DE", "es-ES", "pt-BR", "zh-CN", "ar-SA", "ja-JP"};
    const std::string device(dice.OneOf(engine::DeviceProfiles()).Name);
    const char* language = dice.OneOf(languages);
    return {device, dice.Happens(0.25f), language, seed, std::move(data)};
}

void Monkey::TellAll(const std::string& fault) {
    for (const char* path : Servers) (void)engine::TellLocalServers(Format("{0} {1}", path, fault));
}

engine::ManualTime Monkey::Birth() {
    engine::ManualTime birth;
    birth.Utc = engine::Date::Of(2026, 8, 31, 10, 0, 0, engine::DateKind::Utc);
    return birth;
}

double Monkey::SecondsBehind(const engine::ManualTime& device) {
    engine::ManualTime right = Birth();
    right.Advance(device.Seconds - right.Seconds);
    return (right.Utc - device.Utc).TotalSeconds();
}

void Monkey::TellTime(const engine::ManualTime& device) {
    (void)engine::TellLocalServers(Format("/tournaments clock {0:0}", SecondsBehind(device)));
}

void Monkey::EndFaults() {
    TellAll("fine");
    for (const auto& [name, usual, other] : Tournaments) {
        (void)engine::TellLocalServers(Format("/tournaments {0} {1}", name, usual));
    }
    (void)Play("online");
    SetAds(SoundAds);
}

void Monkey::GoOn() {
    constexpr const char* buttons[] = {"native_screen/card/first",
        "sheet/continue",
        "panel/bottom/next",
        "panel/cross",
        "panel/buttons/first",
        "panel/buttons/cancel",
        "panel/buttons/no",
        "panel/cancel",
        "buttons/next",
        "buttons/continue",
        "controls/play",
        "play",
        "main_screen/safe_area/content/start"};
    if (CanPlay() && Play("solve").empty()) return;
    if (std::ranges::any_of(buttons, [this](const char* button) { return TapOn(button); })) return;
    _tell("back");
    _app.Back();
}

bool Monkey::TapOn(const char* path) {
    for (const Node* node : engine::FindAllShown(path)) {
        if (!IsInReach(*node)) continue;
        _tell("tap " + node->Path());
        _app.Tap(*node);
        _app.Run(0.7);
        return true;
    }
    return false;
}

void Monkey::LookAround() {
    const bool isToAwards = _dice.Happens(0.5f), hasNews = _dice.Happens(0.5f);
    if (hasNews && isToAwards) {  // they are there before their pictures and names, or come just now
        for (int awards = 3; awards > 0; --awards) SendAward();
        (void)Play("server /awards fine\nserver /awards/api/v1 late 15");
        _app.Background(60);  // a new session, in which the game asks for them
    } else if (hasNews) {     // the server counts the latest levels while the player looks
        (void)Play(Format("server /tournaments late 15\nwin_next {0}", _dice.Int(1, 4)));
    }
    const char* way = isToAwards ? "tab_bar/buttons/me" : "slots/tournament_banner";
    for (int tries = 0; tries < 10 && !TapOn(way); ++tries) {
        if (!TapOn("buttons/main")) _app.Back();  // no key leaves the screen after a level
        _app.Run(0.7);
    }
    (void)TapOn("cards/rows_card/awards");
    if (const Node* tab = engine::FindShown("segment#2"); tab && _dice.Happens(0.5f)) _app.Tap(*tab);
    if (hasNews) _app.Run(_dice.Range(0, 20));
    for (int things = _dice.Int(1, 5); things > 0; --things) {
        _app.Run(_dice.Range(0, 3));
        LetSomethingHappen();
    }
}

void Monkey::AskForVideo() {
    for (int tries = 5; tries > 0 && !CanPlay(); --tries) {
        GoOn();
        _app.Run(1);
    }
    const bool isLate = _dice.Happens(0.5f);  // it opens when the game has given up
    const int late = _dice.Int(20, 50);       // seconds
    if (isLate) SetAds(Format(R"({"rewarded": {"opensAfter": {0}, "seconds": 5, "closes": true}})", late));
    if (_dice.Happens(0.4f)) {
        constexpr int mostHints = 20;
        for (int hints = 0; hints < mostHints && TapOn("boosters/hint"); ++hints) {
        }
    } else {
        while (CanPlay() && Play("mistake").empty()) {
        }
        _app.Run(2);
    }
    (void)TapOn("panel/ad_button");
    _app.Run(isLate ? 11 : _dice.Range(0, 8));
    const bool goesOn = _dice.Happens(0.7f);
    for (int steps = _dice.Int(1, 4); steps > 0; --steps) {
        if (goesOn) {
            GoOn();
        } else {
            _app.Back();  // on the way to the menu
            _app.Run(1);
        }
    }
    if (isLate) _app.Run(late);
}

bool Monkey::TapLastArrow() {
    for (int tries = 0; tries < 100; ++tries) {
        if (!CanPlay()) {
            GoOn();
            _app.Run(1);
            continue;
        }
        const auto& board = *engine::FindFirst<gameplay::GameBoard>();
        std::vector<int> left;
        for (int arrow = 0; arrow < board.Rules()->ArrowCount(); ++arrow) {
            if (board.Rules()->IsOnField(arrow)) left.push_back(arrow);
        }
        if (left.size() > 1) {
            if (!Play("release").empty()) return false;
            continue;
        }
        _tell("tap the last arrow");
        const Vec2 at = board.ScreenPointOf(board.Rules()->Dots(left[0])[0]);
        engine::RawEvents().Pointer.Raise({1, engine::PointerPhase::Down, at, {}});
        engine::RawEvents().Pointer.Raise({1, engine::PointerPhase::Up, at, {}});
        return true;
    }
    return false;
}

std::string Monkey::WinLevel() {
    constexpr int longest = 240;  // seconds
    const auto& profile = *core::ProjectContext::GetInstance<gameplay::GameProfileManager>();
    const std::uint32_t before = profile.TotalLevelsCompleted();
    for (int seconds = 0; seconds < longest; ++seconds) {
        _app.Run(1);
        if (profile.TotalLevelsCompleted() > before) return {};
        if (_dice.Happens(0.05f)) _app.Back();  // some buttons lead round in circles
        GoOn();
    }
    return "none is offered";
}

}  // namespace chance
