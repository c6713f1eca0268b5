#pragma once

#include <string>
#include <vector>

#include "engine/base/PropertyList.h"
#include "engine/text/EditBox.h"
#include "frame/screens/BaseLayer.h"
#include "frame/screens/CallBack.h"

class SelectService;

/// The title, and the way from it into the game.
///
/// The first touch shows the server panel, loads the pictures that all later screens share, plays the title's animation
/// and opens the channel's sign-in. Then Start leads on: through the list of servers and the game login, through the
/// create panel for an account without a character, and through the loading of all that the player owns to the first
/// scene. Whatever goes wrong on the way is said, and leaves the player where Start works again.
///
/// The road is in LoginLayer.cpp, the animation in LoginTitle.cpp, the loading in LoginPreload.cpp.
class LoginLayer : public BaseLayer, public Listener<std::string, const char*> {
public:
    LoginLayer();
    ~LoginLayer() override;

    /// The one on the stage, or null.
    static LoginLayer* m_this;
    /// The channel's sign-in is over, with or without success.
    bool sdkLoginEnded = false;

    void onEnter() override;
    void onExit() override;
    bool onTouchBegan(Touch* touch) override;

    /// A server was chosen.
    void callMeBack(std::string ip, const char* name) override;

private:
    static constexpr const char* SwordSound = "audio/effect/sword/start.mp3";

    // The title and its two panels.
    void touchStart();
    void readSettings();
    void addServerPanel();
    void addCreatePanel();
    void addGenderChoice();
    EditBox* addCreateBox(const std::string& placeholderKey, Point position);
    void showPanel(Layer* panel);
    void chooseMan();
    void chooseWoman();
    void start();
    void closeMessages();

    // The servers.
    void getServices();
    void askAgainForServices();
    void getServicesOk();
    void showServices();
    void setServer(const std::string& ip, const std::string& name);
    void chooseServer();

    // Signing in.
    void openSignIn();
    void waitSdkOk();
    void serviceLogin();
    void loginOk();
    void gameLogin();
    void gameLoginOk();
    void reportDeviceInfo();
    void showFailure(int code);

    // Creating a character.
    bool UserNoName();
    void createCharacter();
    void findCharacter();
    void createOk();
    void followCreation();
    void cancelCreation();

    // The title's animation.
    void imageLoad();
    void waitInit();
    void rainParticle();
    void playSwordEffect();

    // Loading what the player owns.
    struct Load {
        ServiceBase* service;
        void (LoginLayer::*finish)();
    };
    void userLogin();
    bool watchLoad(bool started, ServiceBase* service, void (LoginLayer::*finish)() = nullptr);
    void getPopulationOk();
    void exsitEventCardOk();
    void getFinish();
    void finishLoading();
    void fillPicker();
    void findHeadCards();
    void readPlaySettings();
    void findGuideStep();
    void showProgress();
    void waitCards();
    void loginFail(int code);

    bool touchToStart = false;
    Ref<Dictionary> texts;
    Node* clickLabel = nullptr;
    Layer* serverPanel = nullptr;
    Layer* createPanel = nullptr;
    StrokeLabel* serverNameLabel = nullptr;
    Weak<SelectService> openList;
    EditBox* nameBox = nullptr;
    EditBox* inviteBox = nullptr;
    Node* genderMarker = nullptr;
    std::string gender = "0";  ///< "0" man, "1" woman
    std::string dataVersion;
    std::string selectedServerId;
    /// The player has not waited for the title to open the sign-in.
    bool startPressed = false;
    /// The game has to be updated: nothing leads on from here.
    bool outdated = false;
    /// Start was pressed before there were servers.
    bool startAfterList = false;

    std::vector<Load> loads;
    int pollCount = 0;
    /// From the first load until the scene changes.
    bool loading = false;
};
