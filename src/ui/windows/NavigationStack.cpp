#include "ui/windows/NavigationStack.h"

#include "engine/base/Format.h"
#include "engine/base/Guarded.h"
#include "engine/base/Log.h"
#include "engine/run/Posted.h"

#include <algorithm>
#include <utility>

namespace ui {

namespace {

constexpr float LongestAnimation = 10;  // seconds; more than twice as long as any window needs

}  // namespace

IWindowController* NavigationStack::GetTop() const {
    return _hasTop ? _list.back()->Controller.Get() : nullptr;
}

std::size_t NavigationStack::FindFromTop(const WindowType& type) const {
    for (std::size_t place = _list.size(); place-- > 0;) {
        const IWindowController* controller = _list[place]->Controller.Get();
        if (_list[place]->Type->Type == type.Type || (controller && type.Is(*controller))) return place;
    }
    return _list.size();
}

// ---- Showing and hiding windows until the screen agrees with the list

void NavigationStack::Settle() {
    while (TakeStep()) {
    }
}

bool NavigationStack::TakeStep() {
    for (std::size_t i = _closed.size(); i-- > 0;) {
        if (_closed[i]->Now == Phase::Leaves) continue;
        Hide(_closed[i], !_closed[i]->WasCovered);
        return true;
    }
    for (std::size_t i = _list.size(); i-- > 0;) {
        const EntryPtr entry = _list[i];
        IWindowController* window = entry->Controller.Get();
        if (window && window != GetTop() && window->IsSubscribed()) {
            window->Unsubscribe();
            return true;
        }
        if (IsCovered(i) && (entry->Now == Phase::Comes || entry->Now == Phase::Stands)) {
            Hide(entry, true);
            return true;
        }
    }
    for (std::size_t i = _hasTop ? _list.size() : 0; i-- > 0;) {
        const EntryPtr entry = _list[i];
        // A screen appears only after the last one has gone.
        const bool waits = !entry->IsPopup && IsAnyLeaving();
        const auto isHidden = [](const EntryPtr& other) { return other->Now == Phase::Hidden; };
        // If the top window was destroyed from outside, it isn't made again here, because it would come back
        // without its data.
        const IWindowController* window = i + 1 == _list.size() ? GetTop() : CurrentOrNew(*entry);
        if (window && !waits && std::ranges::all_of(EntriesOf(*window), isHidden)) {
            Show(entry, true, AtEnd(entry, Phase::Comes));
            return true;
        }
        if (!entry->IsPopup) break;  // a screen covers everything below it
    }
    if (const Callback next = TakeNext()) {
        // The function `next` may give further functions to `OpenNext`. These are called before the ones that
        // were waiting already.
        std::deque<Next> others = std::exchange(_next, {});
        engine::Guarded("what follows a window", next);
        std::ranges::move(_next, std::back_inserter(others));
        _next = std::move(others);
        return true;
    }
    if (IWindowController* top = GetTop(); top && MayTakeInput(*_list.back())) {
        _list.back()->StaysDrawn = false;
        top->Subscribe();
    }
    return false;
}

Callback NavigationStack::TakeNext() {
    const bool isStill = !IsAnyLeaving() && (!_hasTop || _list.back()->Now == Phase::Stands);
    const auto waits = [this](const Next& next) { return IsTopPopup() && next.Over != GetTop(); };
    const auto next = std::ranges::find_if_not(_next, waits);
    if (!isStill || next == _next.end()) return {};
    Callback open = std::move(next->Open);
    _next.erase(next);
    return open;
}

void NavigationStack::OpenNext(Callback open) {
    _next.push_back({std::move(open), GetTop()});
    // `Settle` calls `open` when no window moves. If no window is moving now, nothing else would call
    // `Settle`.
    engine::Post(engine::Guard(*this, [this] { Settle(); }));
}

IWindowController* NavigationStack::CurrentOrNew(Entry& entry) {
    IWindowController* window = _factory.GetController(*entry.Type, entry.Brought);
    if (entry.Controller != window) entry.Now = Phase::Hidden;
    entry.Controller = window;
    return window;
}

bool NavigationStack::MayTakeInput(const Entry& top) const {
    return top.Now == Phase::Stands && !IsAnyLeaving();
}

bool NavigationStack::IsCovered(std::size_t place) const {
    return place + 1 < _list.size() && !_list[place + 1]->IsPopup && !_list[place]->StaysDrawn;
}

bool NavigationStack::IsAnyLeaving() const {
    const auto leaves = [](const EntryPtr& entry) { return entry->Now == Phase::Leaves; };
    return std::ranges::any_of(_closed, leaves) || std::ranges::any_of(_list, leaves);
}

std::vector<NavigationStack::EntryPtr> NavigationStack::EntriesOf(const IWindowController& window) const {
    std::vector<EntryPtr> all;
    for (const auto* entries : {&_list, &_closed}) {
        std::ranges::copy_if(*entries, std::back_inserter(all), [&](const EntryPtr& entry) {
            return entry->Controller == &window;
        });
    }
    return all;
}

bool NavigationStack::Show(const EntryPtr& entry, bool playAnimation, const Callback& onComplete) {
    IWindowController& window = *entry->Controller;
    entry->Now = Phase::Comes;
    if (!Attempt(window, [&] { window.Show(playAnimation, onComplete); })) return false;
    // Draws the shown window above the windows below it in the list. The windows that follow it in the list
    // are drawn above it again.
    for (auto at = std::ranges::find(_list, entry); at != _list.end(); ++at) {
        const IWindowController* above = (*at)->Controller.Get();
        if (engine::Node* view = above ? above->GetView() : nullptr) view->SetLast();
    }
    return true;
}

void NavigationStack::Hide(EntryPtr entry, bool playAnimation) {
    const engine::Ref<IWindowController> window = entry->Controller;
    const bool isDrawn = std::exchange(entry->Now, Phase::Leaves) != Phase::Hidden;
    if (!window || (!isDrawn && EntriesOf(*window).size() > 1)) {
        std::erase(_closed, entry);
        entry->Now = Phase::Hidden;
        return;
    }
    window->Unsubscribe();
    window->Hide(playAnimation, AtEnd(entry, Phase::Leaves));
}

void NavigationStack::Slide(const Transition& transition, const EntryPtr& old, const EntryPtr& next) {
    IWindowController& leaving = *old->Controller;
    const bool stays = next->IsPopup && std::ranges::find(_closed, old) == _closed.end();
    const Phase before = old->Now;
    leaving.Unsubscribe();
    if (!stays) old->Now = Phase::Leaves;
    if (!Show(next, false, {})) {
        old->Now = before;
        return;
    }
    const auto end = [this, transition, old, next, stays] {
        End(next, Phase::Comes);
        if (!stays && old->Now == Phase::Leaves) Hide(old, false);
        Settle();
    };
    const Callback done = SureCompletion(engine::Guard(*this, end), LongestAnimation);
    engine::Node* from = leaving.GetView();
    engine::Node* to = next->Controller ? next->Controller->GetView() : nullptr;
    if (from && to) transition->Transition(*from, *to, done);
}

Callback NavigationStack::AtEnd(const EntryPtr& entry, Phase phase) {
    const auto end = [this, entry, phase] {
        End(entry, phase);
        Settle();
    };
    return SureCompletion(engine::Guard(*this, end), LongestAnimation);
}

void NavigationStack::End(const EntryPtr& entry, Phase phase) {
    if (entry->Now != phase) return;  // the window was opened or closed again before this movement ended
    entry->Now = phase == Phase::Comes ? Phase::Stands : Phase::Hidden;
    if (phase == Phase::Comes) return;
    std::erase(_closed, entry);
    if (IWindowController* window = entry->Controller.Get()) ReportClosed(*window);
}

void NavigationStack::ReportClosed(IWindowController& window) {
    const engine::Ref<IWindowController> controller = window;
    if (WindowClosed) WindowClosed(window);
    if (!controller || !controller->Traits().IsOneOff) return;
    for (std::size_t i = 0; i < _list.size(); ++i) {
        // A closed window stays loaded if it has another entry in the list.
        if (_list[i]->Controller == controller && !IsCovered(i)) return;
    }
    for (const EntryPtr& entry : EntriesOf(*controller)) entry->Controller = {};
    _factory.UnloadController(*controller);
}

bool NavigationStack::Attempt(IWindowController& window, const Callback& step) {
    const engine::Ref<IWindowController> ref = window;
    if (engine::Guarded("a window that opens", step)) return true;
    if (ref) engine::Guarded("a window that couldn't open", [&] { Unload(*ref); });
    if (ref) _factory.UnloadController(*ref);
    _hasTop = !_list.empty();
    if (OpeningFailed) OpeningFailed();
    return false;
}

// ---- Opening, closing and going back

IWindowController* NavigationStack::Push(
    const WindowType& type, const OpenOptions& options, const GiveData& give) {
    for (const EntryPtr& entry : std::vector(_closed)) {
        // If this window is still closing, its last visit ends now, before the next one begins.
        if (entry->Type != &type || !entry->Controller) continue;
        IWindowController& last = *entry->Controller;
        last.Hide(false, {});
        if (last.Traits().IsOneOff && !IsOpened(type)) _factory.UnloadController(last);
    }
    IWindowController* window = _factory.GetController(type, options.Windows);
    if (!window) return nullptr;
    const bool isOnTop = window == GetTop();
    auto* takesTurns = dynamic_cast<ITakesTurns*>(window);
    if (takesTurns) takesTurns->Brought = options.Windows;
    const bool takesData = give && (!isOnTop || takesTurns);
    if (takesData && !Attempt(*window, [&] { give(*window); })) {
        Settle();
        return nullptr;
    }
    if (isOnTop) return window;
    // If the window is still visible, below popups or while it closes, it counts as hidden now, so that it is
    // shown again.
    for (const EntryPtr& entry : EntriesOf(*window)) entry->Now = Phase::Hidden;
    const EntryPtr old = _hasTop ? _list.back() : nullptr;
    const auto next = std::make_shared<Entry>(Entry{window, &type, options.Windows, options.IsPopup});
    _list.push_back(next);
    _hasTop = true;
    return Follow(options.Transition, old, next);
}

IWindowController* NavigationStack::Follow(
    const Transition& transition, const EntryPtr& old, const EntryPtr& next) {
    const engine::Ref<IWindowController> window = next->Controller;
    const bool slides = transition && old && old->Controller && old->Controller != window;
    if (slides && window == GetTop()) Slide(transition, old, next);
    // If there is no old window, or if it isn't visible, the next one appears at once.
    const bool isAway = next->Now == Phase::Hidden || next->Now == Phase::Leaves;
    if (isAway && (!old || old->Now == Phase::Hidden)) Show(next, !transition, AtEnd(next, Phase::Comes));
    Settle();
    if (window && next->Now == Phase::Hidden) window->Conceal();
    return window && window->GetView() ? window.Get() : nullptr;
}

IWindowController* NavigationStack::Pop(const Transition& transition, bool withOpenPrevious) {
    const IWindowController* top = GetTop();
    const bool isOnItsWay = top && top->GetView() && !top->IsSubscribed();
    return isOnItsWay ? nullptr : PopTop(transition, withOpenPrevious);
}

IWindowController* NavigationStack::PopTop(const Transition& transition, bool withOpenPrevious) {
    if (!_hasTop) return nullptr;
    if (_list.size() > 1 && withOpenPrevious) return ReturnTo(_list.size() - 2, transition);
    _hasTop = false;
    Remove(_list.size() - 1, _list.size());
    Settle();
    return nullptr;
}

void NavigationStack::Remove(std::size_t from, std::size_t to) {
    if (from == to) return;
    const auto at = [this](std::size_t place) { return _list.begin() + static_cast<std::ptrdiff_t>(place); };
    if (from > 0 && to < _list.size()) _list[from - 1]->StaysDrawn |= _list[from]->IsPopup;
    // Only the top window closes with an animation; the windows below it are gone at once.
    std::for_each(at(from), at(to - 1), [](const EntryPtr& entry) { entry->WasCovered = true; });
    _closed.insert(_closed.end(), at(from), at(to));
    _list.erase(at(from), at(to));
}

IWindowController* NavigationStack::ReturnTo(std::size_t place, const Transition& transition) {
    const EntryPtr old = _list.back(), next = _list[place];
    IWindowController* window = CurrentOrNew(*next);
    if (!window) return nullptr;  // the window can't be made, and nothing has changed yet
    const bool wasUnderPopup = place + 1 < _list.size() && !IsCovered(place);
    Remove(place + 1, _list.size());
    // The window was already visible below a popup. So `Show` only tells it that it is shown, without an
    // animation.
    if (wasUnderPopup && !transition) window->Show(false, {});
    return Follow(transition, old, next);
}

IWindowController* NavigationStack::Pop(int count, const Transition& transition) {
    const int size = static_cast<int>(_list.size());
    if (size < count || count < 1) {
        engine::Log().Error(engine::Format(
            "[NavigationStack] Pop with count error : count in list : {0}, count : {1}", size, count));
        return nullptr;
    }
    if (size == 1 || !_hasTop) return PopTop(transition, false);
    return ReturnTo(static_cast<std::size_t>(std::max(size - count - 1, 0)), transition);
}

IWindowController* NavigationStack::BackToSelectedWindow(
    const WindowType& type, const Transition& transition) {
    if (!_hasTop) return nullptr;
    const std::size_t place = FindFromTop(type);
    if (place == _list.size()) {
        engine::Log().Warning("No window in navigation stack");
        return nullptr;
    }
    if (place + 1 == _list.size()) engine::Log().Error("Attempt to return to the top window");
    return ReturnTo(place, transition);
}

bool NavigationStack::Close(const WindowType& type, bool withOpenPrevious) {
    const std::size_t place = FindFromTop(type);
    if (place == _list.size()) return false;
    if (_hasTop && place + 1 == _list.size()) {
        PopTop(nullptr, withOpenPrevious);
    } else {
        Remove(place, place + 1);
        Settle();
    }
    return true;
}

void NavigationStack::CloseAll() {
    _hasTop = false;
    Remove(0, _list.size());
    Settle();
}

void NavigationStack::Unload(IWindowController& controller) {
    if (GetTop() == &controller) _hasTop = false;
    const auto isIts = [&](const EntryPtr& entry) { return entry->Controller == &controller; };
    std::erase_if(_closed, isIts);
    if (std::erase_if(_list, isIts) == 0) return;
    controller.Unsubscribe();
    controller.Hide(false, {});
    if (WindowClosed) WindowClosed(controller);
    controller.Unload();
}

void NavigationStack::Unload() {
    _hasTop = false;
    while (!_list.empty()) {
        if (const engine::Ref<IWindowController> window = _list.back()->Controller) {
            Unload(*window);
        } else {
            _list.pop_back();
        }
    }
    _closed.clear();
    for (const Next& next : std::exchange(_next, {})) engine::Guarded("after a window", next.Open);
}

void NavigationStack::ShowUppermost() {
    _hasTop = !_list.empty();
    Settle();
}

}  // namespace ui
