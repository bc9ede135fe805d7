#pragma once

#include "services/modes/IGameScreens.h"

namespace screens {

class GameScreens final : public services::IGameScreens {
public:
    void OpenLevel(std::shared_ptr<gameplay::IGameData> game) override;
    void OpenWin(gameplay::WinPicture picture, std::shared_ptr<ui::IWindowTransition> transition) override;
    void BackToWin(std::shared_ptr<ui::IWindowTransition> transition) override;
    void OpenHome() override;
    void OpenMenu() override;
    void NeedScreenBelow() override;
};

}  // namespace screens
