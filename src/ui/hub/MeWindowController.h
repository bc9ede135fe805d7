#pragma once

#include "ui/hub/MeWindowElements.h"
#include "ui/hub/MeWindowView.h"
#include "ui/windows/AbstractWindowContent.h"
#include "ui/windows/AbstractWindowController.h"

#include <memory>
#include <string>
#include <vector>

namespace ui {

class MeWindowController;

/// The functions that the game provides for the Me hub.
class IMeWindowAppStateSender {
public:
    virtual ~IMeWindowAppStateSender() = default;

    engine::Event<> RequestUpdate;  // raised when entries may have been added or removed
    virtual MeWindowElementsSettings GetElementsSettings(MeWindowController& controller) = 0;
    virtual void OnTabBarClick(TabBarButtonType type) = 0;
    virtual void OnClickSound() = 0;
    virtual void OnBack() = 0;  // what the back key does when no pane is open
};

struct MeWindowSettings {
    IMeWindowAppStateSender* AppStateSender = nullptr;  // exists longer than the window
    std::vector<TabBarButtonType> TabBarButtons;
    bool ShouldReopenContent = false;  // true: a pane that was open when another window came is opened again
    std::string ScreenId;              // empty: "me"
};

/// The window behind the Me tab: cards with entries, and the pane of the chosen entry. The entries and panes
/// come from the game and its features.
class MeWindowController final : public AbstractWindowController<MeWindowView>,
                                 public IOpen<MeWindowSettings> {
public:
    std::string ScreenId() const override { return _settings.ScreenId.empty() ? "me" : _settings.ScreenId; }
    void Open(MeWindowSettings settings) override;
    ToastController& ToastInstance() const { return GetWindowView().Toast(); }

protected:
    void OnSubscribe() override;
    void OnUnsubscribe() override;
    void OnShow(bool playAnimation, Callback onComplete) override;
    void OnHide(bool playAnimation, Callback onComplete) override;
    void OnOrientationChanged(QuellScreenOrientation) override;
    void OnEscape() override { GoBack(); }

private:
    struct MeWindowElementModel {
        MeWindowElementsSettings::Element Settings;
        engine::Ref<AbstractWindowContent> Content;  // made when the pane is opened for the first time

        bool IsAvailable() const { return !Settings->IsAvailable || Settings->IsAvailable(); }
    };

    using Element = MeWindowElementsSettings::Element;

    void SetElements(const std::vector<Element>& elements);
    void Remove(MeWindowElementModel& model);
    MeWindowElementModel* ModelOf(const Element& element) const;
    EntryRow& RowOf(const MeWindowElementModel& model) const;
    void Press(Element element);

    void ChooseContent(MeWindowElementModel& model);
    bool MakeContent(MeWindowElementModel& model);
    void OpenContent(MeWindowElementModel& model);
    void OpenDefaultContent();
    void ShowContent();
    void HideContent();
    void CloseContent();
    void SubscribeContent(bool isSubscribed);
    Callback InTime(Callback callback);
    void OnContentBackClick();
    void GoBack();

    MeWindowSettings _settings;
    Element _defaultElement;
    std::vector<std::unique_ptr<MeWindowElementModel>> _models;
    // The entry whose pane is open, or was open when the window was hidden.
    MeWindowElementModel* _current = nullptr;
    MeWindowElementModel* _next = nullptr;  // an entry that was chosen while another pane closes
    bool _isContentSubscribed = false;
    bool _isClosing = false;            // on phones: the pane slides away
    std::shared_ptr<int> _contentMove;  // identifies the present animation of a pane; null if there is none
};

}  // namespace ui
