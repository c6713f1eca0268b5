#pragma once

#include "frame/screens/BasicPopLayer.h"
#include "frame/screens/CallBack.h"
#include "frame/widgets/BarScrollView.h"

class CustomMenuItem;
class StrokeLabel;

/// The game servers to choose from, the present one in yellow. A tap on one is remembered on this device and told to
/// `m_target`, by `callMeBack` with address and name; any other touch closes the list.
class SelectService : public BasicPopLayer, public BarScrollViewDelegate {
public:
    /// For a server's name on its button, here and where the list is opened.
    static constexpr float NameRoom = 220;

    Weak<Listener<std::string, const char*>> m_target;

    void onEnter() override;
    bool onTouchBegan(Touch* touch) override;

private:
    CustomMenuItem* createRow(int index, Size size);
    void selectService(CustomMenuItem* row);
};
