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

/// The game's side of the Me hub.
class IMeWindowAppStateSender {
public:
    virtual ~IMeWindowAppStateSender() = default;

    engine::Event<> RequestUpdate;  // entries may have come or gone
    virtual MeWindowElementsSettings GetElementsSettings(MeWindowController& controller) = 0;
    virtual void OnTabBarClick(TabBarButtonType type) = 0;
    virtual void OnClickSound() = 0;
    virtual void OnBack() = 0;  // the back key, with no pane left to close
};

struct MeWindowSettings {
    IMeWindowAppStateSender* AppStateSender = nullptr;  // outlives the window
    std::vector<TabBarButtonType> TabBarButtons;
    bool ShouldReopenContent = false;  // a pane that was open when another window came
    std::string ScreenId = "me";
};

/// The window behind the Me tab: entries in cards, and a pane for each that has one. It knows none of them.
class MeWindowController final : public AbstractWindowController<MeWindowView>,
                                 public IOpen<MeWindowSettings> {
public:
    std::string ScreenId() const override { return _settings.ScreenId; }
    void Open(MeWindowSettings settings) override;
    ToastController& ToastInstance() const { return GetWindowView().Toast(); }

protected:
    void OnSubscribe() override;
    void OnUnsubscribe() override;
    void OnShow(bool playAnimation, Callback onComplete) override;
    void OnHide(bool playAnimation, Callback onComplete) override;
    void OnOrientationChanged(QuellScreenOrientation) override;

private:
    struct MeWindowElementModel {
        MeWindowElementsSettings::Element Settings;
        engine::Ref<AbstractWindowContent> Content;  // made when it is opened first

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
    MeWindowElementModel* _current = nullptr;  // whose pane is open, or was when the window hid
    MeWindowElementModel* _next = nullptr;     // chosen while the pane of the current one leaves
    bool _isContentSubscribed = false;
    std::shared_ptr<int> _contentMove;  // while a pane comes or leaves: another one each time
};

}  // namespace ui
