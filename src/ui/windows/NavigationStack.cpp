#include "ui/windows/NavigationStack.h"

#include "engine/base/Format.h"
#include "engine/base/Guarded.h"
#include "engine/base/Log.h"

#include <algorithm>
#include <utility>

namespace ui {

IWindowController* NavigationStack::GetTop() const {
    return _top ? _top->Controller.Get() : nullptr;
}

bool NavigationStack::IsOpened(const WindowType& type) const {
    return std::any_of(_list.begin(), _list.end(), [&](const EntryPtr& entry) {
        const IWindowController* controller = entry->Controller.Get();
        return controller && type.Is(*controller);
    });
}

IWindowController* NavigationStack::CurrentOrNew(Entry& entry) {
    const IWindowController* controller = entry.Controller.Get();
    if (!controller || !controller->GetView())
        entry.Controller = _factory.GetController(*entry.Type, entry.Brought);
    return entry.Controller.Get();
}

NavigationStack::EntryPtr NavigationStack::FindFromTop(const WindowType& type) const {
    const auto at = std::find_if(_list.rbegin(), _list.rend(), [&](const EntryPtr& entry) {
        const IWindowController* controller = entry->Controller.Get();
        return entry->Type->Type == type.Type || (controller && type.Is(*controller));
    });
    return at == _list.rend() ? nullptr : *at;
}

bool NavigationStack::IsSeen(const EntryPtr& entry) const {
    // A window may stand in the stack more than once.
    const auto isIt = [&](const EntryPtr& other) {
        return other == entry || (entry->Controller && other->Controller == entry->Controller);
    };
    const auto at = std::find_if(
        _list.rbegin(), _list.rend(), [&](const EntryPtr& other) { return isIt(other) || !other->IsPopup; });
    return at != _list.rend() && isIt(*at);
}

Callback NavigationStack::Later(Callback onComplete) {
    return SureCompletion(engine::Guard(*this, std::move(onComplete)));
}

void NavigationStack::ShowTop(const EntryPtr& entry, bool playAnimation) {
    // It may have been closed or covered while the old window was leaving.
    IWindowController* controller = IsSeen(entry) ? CurrentOrNew(*entry) : nullptr;
    if (!controller) {
        _isTransition = false;
        return;
    }
    const auto shown = Later([this, entry] {
        _isTransition = false;
        SubscribeTop(entry);
    });
    if (Attempt(*controller, [&] { controller->Show(playAnimation, shown); })) BringUp(entry);
}

bool NavigationStack::Attempt(IWindowController& window, const Callback& step) {
    const engine::Ref<IWindowController> ref = window;
    if (engine::Guarded("a window that opens", step)) return true;
    if (ref) engine::Guarded("a window that couldn't open", [&] { Unload(*ref); });
    if (ref) _factory.UnloadController(*ref);
    _isTransition = false;
    ShowUppermost();
    if (OpeningFailed) OpeningFailed();
    return false;
}

void NavigationStack::BringUp(const EntryPtr& entry) {
    auto at = std::find_if(_list.begin(), _list.end(), [&](const EntryPtr& other) {
        return other->Controller == entry->Controller;
    });
    for (; at != _list.end(); ++at) {
        const IWindowController* window = (*at)->Controller.Get();
        if (engine::Node* view = window ? window->GetView() : nullptr) view->SetLast();
    }
}

void NavigationStack::SubscribeTop(const EntryPtr& entry) {
    if (auto* controller = entry->Controller.Get(); controller && entry == _top) controller->Subscribe();
}

void NavigationStack::Leave(Entry& entry, bool playAnimation, Callback onComplete) {
    if (IWindowController* controller = entry.Controller.Get()) {
        controller->Unsubscribe();
        controller->Hide(playAnimation, std::move(onComplete));
    } else if (onComplete) {
        onComplete();
    }
}

void NavigationStack::ReportClosed(const EntryPtr& entry) {
    const engine::Ref<IWindowController> controller = entry->Controller;
    if (!controller || controller->IsShown()) return;  // or shown again on its way out
    if (WindowClosed) WindowClosed(*controller);
    if (!controller || !controller->Traits().IsOneOff) return;
    // Opened again meanwhile, it lives on with its new data. Only a window that covers itself is made anew.
    const bool coversItself = _list.size() > 1 && _list[_list.size() - 2] == entry;
    if (controller == GetTop() && !coversItself) return;
    for (const EntryPtr& other : _list) {
        if (other->Controller == controller) other->Controller = {};
    }
    entry->Controller = {};
    _factory.UnloadController(*controller);
}

IWindowController* NavigationStack::Push(
    const WindowType& type, const OpenOptions& options, const GiveData& give) {
    const auto open = std::find_if(_list.begin(), _list.end(), [&](const EntryPtr& entry) {
        const IWindowController* controller = entry->Controller.Get();
        return controller && controller->GetView() && type.Is(*controller);
    });
    IWindowController* controller =
        open == _list.end() ? _factory.GetController(type, options.Windows) : (*open)->Controller.Get();
    if (!controller) return nullptr;
    if (give) {
        const bool isOnTop = controller == GetTop();
        const bool takesData = !isOnTop || dynamic_cast<const ITakesTurns*>(controller);
        if (takesData && !Attempt(*controller, [&] { give(*controller); })) return nullptr;
        if (isOnTop) return controller;
    }
    // One that is still drawn under popups comes above them.
    if (engine::Node* view = controller->GetView(); view && controller->IsShown()) view->SetLast();

    const EntryPtr old = _top;
    const auto next = std::make_shared<Entry>(Entry{controller, &type, options.Windows, options.IsPopup});
    _top = next;
    _list.push_back(next);
    _isTransition = true;

    IWindowController* covered = old ? old->Controller.Get() : nullptr;
    if (covered && options.Transition && covered != controller) {
        Play(options.Transition, old, next, options.IsPopup);
    } else if (options.IsPopup) {
        if (covered) covered->Unsubscribe();
        ShowTop(next, true);
    } else if (covered) {
        // Beneath the old one, which still has to hide.
        if (engine::Node* view = controller->GetView()) view->SetFirst();
        Leave(*old, true, Later([this, old, next] {
            ReportClosed(old);
            ShowTop(next, true);
        }));
    } else {
        ShowTop(next, !options.Transition);
    }
    return next->Controller.Get();
}

void NavigationStack::Play(const std::shared_ptr<IWindowTransition>& transition,
    const EntryPtr& old,
    const EntryPtr& next,
    bool isPopup) {
    IWindowController &leaving = *old->Controller, &coming = *next->Controller;
    leaving.Unsubscribe();
    if (!Attempt(coming, [&] { coming.Show(false, {}); })) {
        if (IsSeen(old)) return;
        Leave(*old, false, {});
        return ReportClosed(old);
    }
    const Callback done = Later([this, old, next, isPopup, transition] {
        _isTransition = false;
        IWindowController* covered = old->Controller.Get();
        if (covered && !isPopup && !IsSeen(old)) {
            covered->Hide(false, {});
        } else if (!isPopup) {
            BringUp(next);  // the old one is back, or stands further down, too
        }
        if (!isPopup) ReportClosed(old);
        SubscribeTop(next);
    });
    engine::Node *from = leaving.GetView(), *to = coming.GetView();
    if (from && to) transition->Transition(*from, *to, done);
}

void NavigationStack::Swap(
    const EntryPtr& old, const EntryPtr& next, const std::shared_ptr<IWindowTransition>& transition) {
    _isTransition = true;
    const IWindowController* coming = transition && old->Controller ? CurrentOrNew(*next) : nullptr;
    if (coming && old->Controller != coming) return Play(transition, old, next, false);
    Leave(*old, true, Later([this, old, next] {
        ReportClosed(old);
        ShowTop(next, true);
    }));
}

IWindowController* NavigationStack::Pop(
    std::shared_ptr<IWindowTransition> transition, bool withOpenPrevious) {
    return _isTransition ? nullptr : PopTop(transition, withOpenPrevious);
}

IWindowController* NavigationStack::PopTop(
    const std::shared_ptr<IWindowTransition>& transition, bool withOpenPrevious) {
    if (_list.size() < 2 || !withOpenPrevious || !_top) {
        const EntryPtr top = std::exchange(_top, nullptr);
        if (!top) return nullptr;
        _list.pop_back();
        Leave(*top, true, Later([this, top] {
            _isTransition = false;
            ReportClosed(top);
        }));
        return nullptr;
    }
    const EntryPtr next = _list[_list.size() - 2];
    // Nothing has changed yet if the window below can't be built again.
    IWindowController* coming = CurrentOrNew(*next);
    if (!coming) return nullptr;
    const EntryPtr old = _top;
    _list.pop_back();
    _top = next;
    if (old->IsPopup && coming == old->Controller.Get()) {  // a popup over itself: it simply stays
        SubscribeTop(next);
        return coming;
    }
    if (!transition && old->IsPopup) {
        _isTransition = true;
        coming->Show(false, {});  // it is still drawn: this only tells it
        Leave(*old, true, Later([this, old, next] {
            _isTransition = false;
            ReportClosed(old);
            SubscribeTop(next);
        }));
    } else {
        Swap(old, next, transition);
    }
    return next->Controller.Get();
}

IWindowController* NavigationStack::ReturnTo(
    const EntryPtr& next, const std::shared_ptr<IWindowTransition>& transition) {
    if (!CurrentOrNew(*next)) return nullptr;
    const EntryPtr old = _top;
    // The stack is in order before anybody hears of the closed ones: they may open others.
    const auto above = std::find(_list.begin(), _list.end(), next) + 1;
    std::vector<EntryPtr> closing(above, _list.end());
    _list.erase(above, _list.end());
    _top = next;
    std::erase(closing, old);
    for (; !closing.empty(); closing.pop_back()) {
        const EntryPtr entry = closing.back();
        if (!entry->Controller || entry->Controller == old->Controller) continue;
        Leave(*entry, false, {});
        ReportClosed(entry);
    }
    Swap(old, next, transition);
    return next->Controller.Get();
}

IWindowController* NavigationStack::Pop(int count, std::shared_ptr<IWindowTransition> transition) {
    const int size = static_cast<int>(_list.size());
    if (size < count || count < 1) {
        engine::Log().Error(engine::Format(
            "[NavigationStack] Pop with count error : count in list : {0}, count : {1}", size, count));
        return nullptr;
    }
    if (size == 1 || !_top) return PopTop(transition, false);
    return ReturnTo(_list[static_cast<std::size_t>(std::max(size - count - 1, 0))], transition);
}

IWindowController* NavigationStack::BackToSelectedWindow(
    const WindowType& type, std::shared_ptr<IWindowTransition> transition) {
    if (!_top) return nullptr;
    const EntryPtr next = FindFromTop(type);
    if (!next) {
        engine::Log().Warning("No window in navigation stack");
        return nullptr;
    }
    if (next == _top) engine::Log().Error("Attempt to return to the top window");
    return ReturnTo(next, transition);
}

bool NavigationStack::Close(const WindowType& type, bool withOpenPrevious) {
    const EntryPtr entry = FindFromTop(type);
    if (!entry) return false;
    if (entry == _top) {
        PopTop(nullptr, withOpenPrevious);
        return true;
    }
    std::erase(_list, entry);
    Leave(*entry, true, Later([this, entry] { ReportClosed(entry); }));
    return true;
}

void NavigationStack::CloseAll() {
    _top = nullptr;
    _isTransition = false;
    auto closing = std::exchange(_list, {});
    while (!closing.empty()) {
        const EntryPtr entry = closing.back();
        std::erase_if(closing, [&](const EntryPtr& other) { return other->Type->Type == entry->Type->Type; });
        // Whoever hears of the others' end may have opened this one again.
        if (!entry->Controller || IsSeen(entry)) continue;
        Leave(*entry, false, {});
        ReportClosed(entry);
    }
}

void NavigationStack::Unload(IWindowController& controller) {
    std::vector<EntryPtr> gone;
    for (const EntryPtr& entry : _list) {
        if (entry->Controller == &controller) gone.push_back(entry);
    }
    if (gone.empty()) return;
    if (_top && _top->Controller == &controller) _top = nullptr;
    std::erase_if(_list, [&](const EntryPtr& entry) { return entry->Controller == &controller; });
    Leave(*gone.front(), false, {});
    if (WindowClosed) WindowClosed(controller);
    controller.Unload();
}

void NavigationStack::Unload() {
    if (IWindowController* top = GetTop()) Unload(*top);
    while (!_list.empty()) {
        if (IWindowController* controller = _list.front()->Controller.Get()) {
            Unload(*controller);
        } else {
            _list.erase(_list.begin());
        }
    }
    _top = nullptr;
    _isTransition = false;
}

void NavigationStack::ShowUppermost() {
    if (_top || _list.empty()) return;
    _top = _list.back();
    ShowTop(_top, false);
}

}  // namespace ui
