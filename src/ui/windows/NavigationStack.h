#pragma once

#include "ui/windows/IWindowsManager.h"

#include <memory>
#include <vector>

namespace ui {

/// Makes windows for the stack and ends them: the windows manager.
class IControllersFactory {
public:
    virtual ~IControllersFactory() = default;
    /// In the form that `brought` has for it, if it has one. None on failure; the log says why.
    virtual IWindowController* GetController(const WindowType& type, UiSettingsPtr brought) = 0;
    virtual void UnloadController(IWindowController& controller) = 0;
};

/// The open windows in the order in which they came. At any moment at most the top one takes input;
/// a window under a popup stays drawn. It never makes windows itself.
class NavigationStack final : public engine::Tracked {
public:
    using GiveData = std::function<void(IWindowController&)>;
    explicit NavigationStack(IControllersFactory& factory) : _factory(factory) {}

    std::function<void(IWindowController&)> WindowClosed;
    /// One that throws on its way to the player is closed again: nobody could use it, or leave it.
    Callback OpeningFailed;

    IWindowController* GetTop() const;  // none, too, when somebody destroyed its object
    bool HasTop() const { return _top != nullptr; }
    bool HasOneBelow() const { return _list.size() > 1; }
    bool IsTopPopup() const { return _top && _top->IsPopup; }
    bool IsOpened(const WindowType& type) const;

    /// A window that is somewhere in the stack gets a second entry. With data, one on top stays as it is; if
    /// it takes turns, the data waits there.
    IWindowController* Push(const WindowType& type, const OpenOptions& options, const GiveData& give = {});
    /// One step back; ignored while a push, a pop or a transition is still on its way.
    IWindowController* Pop(std::shared_ptr<IWindowTransition> transition, bool withOpenPrevious);
    /// So many steps back at once.
    IWindowController* Pop(int count, std::shared_ptr<IWindowTransition> transition);
    IWindowController* BackToSelectedWindow(
        const WindowType& type, std::shared_ptr<IWindowTransition> transition);
    bool Close(const WindowType& type, bool withOpenPrevious);
    void CloseAll();
    /// Ends one window wherever it stands, or all of them.
    void Unload(IWindowController& controller);
    void Unload();
    /// After the top window was unloaded alone: the one below takes its place.
    void ShowUppermost();

private:
    struct Entry {
        engine::Ref<IWindowController> Controller;  // none while unloaded; made again when it is shown
        const WindowType* Type;
        UiSettingsPtr Brought;
        bool IsPopup;
    };
    using EntryPtr = std::shared_ptr<Entry>;

    IWindowController* CurrentOrNew(Entry& entry);
    EntryPtr FindFromTop(const WindowType& type) const;
    bool IsSeen(const EntryPtr& entry) const;  // on top, or below nothing but popups
    /// Moves by the transition from the old window, which stays drawn under a popup, to the next.
    void Play(const std::shared_ptr<IWindowTransition>& transition,
        const EntryPtr& old,
        const EntryPtr& next,
        bool isPopup);
    /// The old window makes way for the new top, by a transition or by its own hide animation.
    void Swap(
        const EntryPtr& old, const EntryPtr& next, const std::shared_ptr<IWindowTransition>& transition);
    void ShowTop(const EntryPtr& entry, bool playAnimation);
    /// A step of a window's opening. False: it threw, and the window has gone.
    bool Attempt(IWindowController& window, const Callback& step);
    void BringUp(const EntryPtr& entry);       // above all others, and then what stands above it
    void SubscribeTop(const EntryPtr& entry);  // unless another window has come on top since
    void Leave(Entry& entry, bool playAnimation, Callback onComplete);
    void ReportClosed(const EntryPtr& entry);
    IWindowController* PopTop(const std::shared_ptr<IWindowTransition>& transition, bool withOpenPrevious);
    /// Closes all that stands above it.
    IWindowController* ReturnTo(const EntryPtr& next, const std::shared_ptr<IWindowTransition>& transition);
    Callback Later(Callback onComplete);

    IControllersFactory& _factory;
    std::vector<EntryPtr> _list;  // bottom first
    EntryPtr _top;                // the last entry, or none after the top was closed alone
    bool _isTransition = false;
};

}  // namespace ui
