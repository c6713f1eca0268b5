/*
 * Runs the sample on the desktop and leaves with its result.
 */
#include "SampleApplication.h"
#include "platform/desktop/DesktopApp.h"

int main(int argc, char** argv) {
    SampleApplication application;
    DesktopApp::leave(DesktopApp(application).runProgram(argc, argv));
}
