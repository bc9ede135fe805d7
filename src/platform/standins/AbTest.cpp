#include "platform/standins/StandIn.h"

namespace platform::standins {

class AbTest final : public StandIn {
public:
    AbTest() {
        Method("AbTestInit", [this] {
            _isStarted = true;
            Send();
        });
    }

private:
    void Send() {
        const Json& groups = Answers()["groups"];
        Tell("VABTestUpdated", groups.IsNull() ? "{}" : groups.IsText() ? groups.Text() : groups.Write());
    }
    void OnAnswers() override {
        if (_isStarted) Send();
    }
    bool _isStarted = false;
};

std::unique_ptr<engine::Plugin> MakeAbTest() {
    return std::make_unique<AbTest>();
}

}  // namespace platform::standins
