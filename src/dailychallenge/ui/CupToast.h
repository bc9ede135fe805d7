#pragma once

#include "awards/ui/AwardPicture.h"
#include "engine/data/Keys.h"

#include <set>
#include <string>

namespace dailychallenge {

/// Tells the player that the picture of a cup is missing, and why: each reason once on every visit. Beside a
/// ToastController.
class CupToast final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// Its window is shown anew.
    void Begin();
    /// The cup that is seen now, in place of the one before. None: no cup is waited for.
    void Follow(awards::AwardPicture* cup);
    /// It shows only while its window takes input.
    void SetTakesInput(bool takesInput);

private:
    void Check();

    std::string _screen;                        // for the log
    engine::TextKey _textKey, _offlineTextKey;  // below the title

    engine::Ref<awards::AwardPicture> _cup;
    bool _takesInput = false;
    std::set<bool> _told;  // whether it was for want of a network
};

}  // namespace dailychallenge
