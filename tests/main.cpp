#include <gtest/gtest.h>

#include "platform/desktop/DesktopApp.h"

/// Workers may still be on their way when the tests are through, so the process ends as the game's does.
int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    DesktopApp::leave(RUN_ALL_TESTS());
}
