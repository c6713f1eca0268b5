#pragma once

#include <string>

#include "frame/screens/BaseLayer.h"

/// A screen whose rooms are not built yet: it says what will stand here and leads back to the town.
class UnbuiltScreen : public BaseLayer {
public:
    explicit UnbuiltScreen(std::string name) : name(std::move(name)) {}

    void onEnter() override;

private:
    void goHome();

    std::string name;
};
