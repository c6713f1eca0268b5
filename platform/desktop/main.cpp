/*
 * Runs the game and leaves with the result of its run.
 */
#include "frame/app/GameApplication.h"
#include "platform/desktop/DesktopApp.h"

int main(int argc, char** argv) {
    GameApplication application;
    DesktopApp::leave(DesktopApp(application).runProgram(argc, argv));
}
