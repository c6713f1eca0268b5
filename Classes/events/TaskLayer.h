#pragma once

#include <map>
#include <string>

#include "engine/base/PropertyList.h"
#include "frame/screens/BasicPopLayer.h"

class CustomMenuItem;
class ProgressBar;
class RowList;

/// The player's tasks, each with its progress, and beside them what the chosen one asks and gives. It leads to where a
/// task is done. In the claim list she takes the rewards of finished tasks; the points list has those of the day, and
/// the gift that a hundred of their points earn.
///
/// The pane of the chosen task is in TaskLayerDetails.cpp, the ways out are in TaskLayerSeek.cpp.
class TaskLayer : public BasicPopLayer {
public:
    /// A TaskListKind.
    explicit TaskLayer(int listKind);

    /// Has the current scene show its badges for tasks anew.
    static void setTaskAlert();

    void onEnter() override;

private:
    enum Tag { CloseButton, Row, GiftButton, SeekButton, ClaimButton, RowBar = 98, RowProgress = 99 };

    void addPointsBar();
    CustomMenuItem* addButton(const char* picture, Point point, Tag tag);
    void createScrollView();
    void menuCallback(CustomMenuItem* item);

    // The list. A row's `itemNumber` is its task, and its `itemValue` says whether that is finished.
    void getData();
    void getTaskListCallback();
    void countClaims();
    void getDataOk();
    Node* createRow(int index, bool chosen);
    CustomMenuItem* createMenuItem(int index);
    void getProgress(int& done, int& total, int taskId) const;
    void showProgress(CustomMenuItem* row, int done, int total);
    void selectRow(CustomMenuItem* row);
    bool isSelectedFinished() const;
    FieldMapList::iterator findTaskRow(int taskId);

    // The gift.
    void changePT();
    void askForGift();
    void giftGetOk();
    void showOpenedGift();

    // A claim.
    void finishTaskById();
    void finishTaskByIdOk();
    void goOnWith(int nextTaskId);

    // The pane.
    void showContentFrame();
    void changeContent(int taskId);
    void changeContentFrame(int index);
    void showTaskIcon(const FieldMap& task);
    static void changeMyselfSize(StrokeLabel** label, const std::string& text);

    // The ways out.
    void setTaskEnum(int seek);
    void openElfHome();
    void openShop();
    void close();

    int listKind;
    int taskPoints = 0;
    FieldMapList taskRows;                     ///< as the server tells them
    std::map<std::string, FieldMap> taskDefs;  ///< as the game knows them
    CustomMenuItem* selectedRow = nullptr;
    int claimedTask = 0;

    Ref<Dictionary> texts;
    Size rowSize;
    CustomMenu* buttonMenu = nullptr;
    RowList* list = nullptr;
    Layer* rewardLayer = nullptr;
    StrokeLabel* titleLabel = nullptr;
    StrokeLabel* contentLabel = nullptr;
    StrokeLabel* pointsValueLabel = nullptr;
    StrokeLabel* pointsLabel = nullptr;
    ProgressBar* pointsBar = nullptr;
};
