#include "platform/native/ThrownStack.h"

#include "engine/data/Types.h"
#include "platform/native/QuellZendesk.h"

#include <gtest/gtest.h>

namespace platform {

TEST(ThrownStack, BeginsWithTheFunctionThatThrew) {
    engine::TypeRegistry types;
    types.Add<TicketFields>();
    std::vector<StackFrame> stack;
    try {
        types.Add<TicketFields>();
    } catch (const std::logic_error&) {
        stack = ThrownStack();
    }
    ASSERT_FALSE(stack.empty());
    EXPECT_EQ(stack.front().Class + "." + stack.front().Method, "engine::TypeRegistry.Insert");
}

}  // namespace platform
