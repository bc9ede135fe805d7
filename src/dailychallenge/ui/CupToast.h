#pragma once

#include "awards/ui/AwardPicture.h"
#include "engine/data/Keys.h"

#include <set>
#include <string>

namespace dailychallenge {

/// A message that the picture of a cup is missing, and why. Each reason is shown once in each visit. Belongs
/// beside a ToastController.
class CupToast final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// Call this when the window is shown again: each reason may then be shown once more.
    void Begin();
    /// No reason is shown any more until the window is shown again.
    void End() { _told = {false, true}; }
    /// Sets the cup that the player sees now. None: there is no cup whose picture could be missing.
    void Follow(awards::AwardPicture* cup);
    /// Messages appear only while the window takes input.
    void SetTakesInput(bool takesInput);

private:
    void Check();

    std::string _screen;                        // for analytics
    engine::TextKey _textKey, _offlineTextKey;  // the texts below the message's title

    engine::Ref<awards::AwardPicture> _cup;
    bool _takesInput = false;
    std::set<bool> _told;  // reasons that were shown; true: there was no network
};

}  // namespace dailychallenge
