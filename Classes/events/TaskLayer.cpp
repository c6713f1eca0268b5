/*
 * Runs the task pop-up: a list of rows with progress, one of them chosen, and the claims and the
 * gift that go with it. getData asks the server, and getDataOk replaces `taskRows`, which holds
 * progress, and `taskDefs`, which holds names and goals, then has the list build its rows from
 * both by task id. selectRow keeps `selectedRow`, on which the pane, the way to a task and a claim
 * depend. A successful claim changes the chosen row in place, or asks for the whole list again if
 * that row has another task by now.
 */
#include "events/TaskLayer.h"

#include <algorithm>

#include "data/TaskBase.h"
#include "engine/base/Notices.h"
#include "engine/draw/Shapes.h"
#include "engine/stage/Action.h"
#include "events/RewardShow.h"
#include "events/ShowReward.h"
#include "events/TaskService.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/RowList.h"
#include "shop/ShopService.h"

namespace {

constexpr int RowsInSight = 6;
constexpr const char* Finished = "finish";
/// The line of tasks that counts anew after each reward.
constexpr int CountsAnew = 16;

constexpr int PointsForGift = 100;
constexpr Point GiftPlace{336, 215};
constexpr Point PointsPlace{45, 190};

// Six whole rows fit: if a row is 80 high, the window reaches from -260 up to 220.
Rect getWindow(Size rowSize) {
    return {-473, -260, rowSize.width + 30, rowSize.height * RowsInSight};
}

Point getBarPlace(Size rowSize) {
    return {rowSize.width / 2 + 68, rowSize.height / 2};
}

// The goal is written out here, so it has to change together with PointsForGift.
std::string describePoints(int points) {
    return intToString(points) + " / 100";
}

// Goals above 1000 are cut to whole thousands: 1000 stays "1000", 20000 becomes "20K". What is
// done is written in full.
std::string describeProgress(int done, int total) {
    return intToString(done) + " / " + (total > 1000 ? intToString(total / 1000) + "K" : intToString(total));
}

/// A line of tasks that has ended has no goal.
bool isFinished(int done, int total) {
    return total > 0 && done >= total;
}

}  // namespace

TaskLayer::TaskLayer(int listKind) : listKind(listKind) {
    touchPriority = -186;
}

void TaskLayer::onEnter() {
    enterPopup();
    texts = Dictionary::fromFile("plist/task.plist");
    addImageSprite(this, "task/spbg.png", {0, 0}, 0, false);
    addImageSprite(this, "task/title" + intToString(listKind) + ".png", {-350, 210}, 0, false);
    rewardLayer = Layer::create();
    addChild(rewardLayer, 10);

    // Must stand before addPointsBar and addButton, which both use it.
    buttonMenu = addPopupMenu(1);
    addButton("common/close", {480, 258}, CloseButton);
    addButton("task/seek", {378, -50}, SeekButton)->setVisible(false);
    if (listKind == PointsList)
        addPointsBar();
    else
        addButton("task/get", {378, -200}, ClaimButton)->setVisible(false);
    showContentFrame();
    createScrollView();
    // Comes after the parts that the reply fills: getDataOk refreshes `list`, and changePT moves
    // the points bar.
    getData();
    notices::observe(this, &TaskLayer::getData, ServiceBase::LateNotice);
    enterAction(this);
}

void TaskLayer::addPointsBar() {
    addImageSprite(this, "login/progressb.png", PointsPlace, 0, false);
    pointsBar = ProgressBar::create("login/progress.png");
    pointsBar->setPosition(PointsPlace);
    addChild(pointsBar, 1);
    buttonMenu->setZ(2);  // the gift lies on the bar's end
    pointsLabel = addCenteredStrokeLabel(this, describePoints(0), BaseInfo::colorGold, 24, PointsPlace, 2);
    addCenteredStrokeLabel(this, getDictText(texts, "pointreward"), Color::White, 24, {45, 230}, 2);
    // Grey until changePT finds the gift ready.
    addButton("mainscene/001", GiftPlace, GiftButton)->setColor({96, 96, 96});
}

CustomMenuItem* TaskLayer::addButton(const char* picture, Point point, Tag tag) {
    CustomMenuItem* button = createPngPressItem(this, picture, &TaskLayer::menuCallback, point);
    buttonMenu->addChild(button, 0, tag);
    return button;
}

void TaskLayer::createScrollView() {
    // Measured once, then used for the window, the height of each row and the place of the bars.
    rowSize = textures::getSize("task/bigbtn.png");
    list = RowList::create(getWindow(rowSize), touchPriority);
    addChild(list, 100);
}

void TaskLayer::menuCallback(CustomMenuItem* item) {
    switch (item->getTag()) {
        case CloseButton:
            return close();
        case Row:
            return selectRow(item);
        case GiftButton:
            return askForGift();
        case SeekButton:
            if (!selectedRow) return;
            return setTaskEnum(findRow(taskDefs, intToString(selectedRow->itemNumber)).number("seek"));
        case ClaimButton:
            return finishTaskById();
    }
}

// The list

void TaskLayer::getData() {
    ask(Asker::Screen, &TaskLayer::getTaskListCallback, &TaskService::getTaskList, listKind);
}

void TaskLayer::getTaskListCallback() {
    if (TaskService::errorCode > 0) return ErrorManage::showErrorMsg(TaskService::errorCode);
    // For the list this value is the points; after a claim finishTaskByIdOk reads the next task's
    // id from the same field. Hence the copy.
    taskPoints = TaskService::iVal;
    getDataOk();
    if (listKind == PointsList)
        changePT();
    else
        countClaims();
}

void TaskLayer::countClaims() {
    // The tip becomes 1 or 0, not the number of finished tasks.
    baseInfo.tipCounts["task_tips"] = std::ranges::any_of(
        taskRows, [](const FieldMap& row) { return isFinished(row.number("left"), row.number("sum")); });
}

/// The chosen task stays chosen, or else what has taken its place.
void TaskLayer::getDataOk() {
    const int chosenTask = selectedRow ? selectedRow->itemNumber : 0;
    // Taken before the old rows are replaced. On the first reply there are none, so this is 0 and
    // the first row gets chosen.
    auto chosen = findTaskRow(chosenTask) - taskRows.begin();
    taskRows = TaskService::vresult;
    if (const auto row = findTaskRow(chosenTask); row != taskRows.end()) chosen = row - taskRows.begin();
    // If index 3 was chosen and only three rows come, 2 is taken. An empty list gives -1, which
    // matches no row.
    chosen = std::min(chosen, std::ssize(taskRows) - 1);

    std::string ids;
    for (const FieldMap& row : taskRows) ids += (ids.empty() ? "" : ",") + row.text("task_id");
    taskDefs = TaskBase().getTaskContents(ids);
    // It points into the rows that refresh replaces, and createRow selects a row only while this
    // is null.
    selectedRow = nullptr;
    // `chosen` is captured by value, since a row may be made after this method has returned.
    list->refresh(rowSize.height, int(taskRows.size()),
                  [this, chosen](int index) { return createRow(index, index == chosen); });
    list->makeNow(int(chosen));  // the player may be about to claim it
}

Node* TaskLayer::createRow(int index, bool chosen) {
    Node* row = Node::create();
    CustomMenuItem* button = createMenuItem(index);
    // The button has to be in its menu before selectRow, which reaches the menu as the button's
    // parent.
    list->addRowMenu(row)->addChild(button, 0, Row);
    // If the player has picked another row before this one is made, her choice stands.
    if (chosen && !selectedRow) selectRow(button);
    return row;
}

CustomMenuItem* TaskLayer::createMenuItem(int index) {
    const FieldMap& task = findRow(taskDefs, taskRows[index].text("task_id"));
    CustomMenuItem* row = createPngMenuItem(this, "task/bigbtn", &TaskLayer::menuCallback, {0, 0});
    row->setAnchor({0, 0.5f});
    row->itemNumber = taskRows[index].number("task_id");

    const Point barPlace = getBarPlace(rowSize);
    addImageSprite(row, "task/progressb.png", barPlace, 0, false);
    ProgressBar* bar = ProgressBar::create("task/progress.png");
    bar->setPosition(barPlace);
    row->addChild(bar, 1, RowBar);
    constexpr float NameX = 14;
    // The name may run up to 6 before the bar. With a bar 200 wide around x 300, that leaves 300 -
    // 100 - 14 - 6 = 180.
    shrinkToWidth(addStrokeLabelAt(row, task.text("name"), Color::White, 22, {NameX, barPlace.y}, 1),
                  barPlace.x - bar->getSize().width / 2 - NameX - 6);

    int done = 0, total = 0;
    getProgress(done, total, task.number("task_id"));
    showProgress(row, done, total);
    return row;
}

void TaskLayer::getProgress(int& done, int& total, int taskId) const {
    const auto row = std::ranges::find(taskRows, taskId, [](const FieldMap& row) { return row.number("task_id"); });
    // Leaves both values as the caller set them; createMenuItem starts from 0, which shows as a
    // full bar without a finish.
    if (row == taskRows.end()) return;
    done = row->number("left");
    total = row->number("sum");
}

void TaskLayer::showProgress(CustomMenuItem* row, int done, int total) {
    auto* bar = static_cast<ProgressBar*>(row->getChildByTag(RowBar));
    // 3 of 12 fills 25 percent. A task without a goal gets a full bar, which also avoids dividing
    // by zero.
    bar->setPercentage(total > 0 ? 100.0f * float(done) / float(total) : 100);
    row->removeChildByTag(RowProgress);
    StrokeLabel* text = createStrokeLabel(describeProgress(done, total), Color::White, 18, 1);
    text->setPosition(bar->getPosition());
    shrinkToWidth(text, bar->getSize().width);
    row->addChild(text, 2, RowProgress);
    if (!isFinished(done, total)) return;
    // Set here but not taken back: a row that goes on to another task must have it cleared first,
    // as finishTaskByIdOk does.
    row->itemValue = Finished;
    if (listKind == ClaimList) addAlertBadge(row, 10);
}

void TaskLayer::selectRow(CustomMenuItem* row) {
    const auto getMenu = [](Node* item) { return static_cast<CustomMenu*>(item->getParent()); };
    if (selectedRow) {
        // Each row has its own menu, so the old one does not let go by itself when a button in
        // another is chosen.
        getMenu(selectedRow)->heldItem = nullptr;
        selectedRow->unselect();
    }
    selectedRow = row;
    getMenu(row)->heldItem = row;  // also after a finger that only scrolls
    row->select();
    changeContent(row->itemNumber);
}

bool TaskLayer::isSelectedFinished() const {
    return selectedRow && selectedRow->itemValue == Finished;
}

FieldMapList::iterator TaskLayer::findTaskRow(int taskId) {
    return std::ranges::find(taskRows, taskId, [](const FieldMap& row) { return row.number("task_id"); });
}

// The gift

void TaskLayer::changePT() {
    // The gift costs 100 points, so the points serve as the percentage: 65 points fill 65 percent.
    pointsBar->runAction(Action::progress(0.2f, pointsBar->getPercentage(), float(taskPoints)));
    resetStrokeLabelText(pointsLabel, describePoints(taskPoints));
    int& gift = baseInfo.tipCounts["task_gift"];
    // The town asks only when the player comes, and the points may have grown since.
    if (taskPoints >= PointsForGift && gift != ShopService::GiftTaken) gift = ShopService::GiftReady;
    if (gift == ShopService::GiftReady) {
        Node* button = buttonMenu->getChildByTag(GiftButton);
        button->setColor(Color::White);
        // This runs again with every reply; without the stop a second pulse would be added to the
        // first.
        button->stopAllActions();
        button->runAction(Action::forever(Action::sequence({Action::scaleTo(0.5f, 1.1f), Action::scaleTo(0.5f, 1)})));
    } else if (taskPoints >= PointsForGift) {
        // Enough points but no gift ready means that it has been taken. With fewer points the
        // button just stays grey.
        showOpenedGift();
    }
}

void TaskLayer::askForGift() {
    if (taskPoints < PointsForGift) return;
    ask(Asker::Player, &TaskLayer::giftGetOk, &ShopService::getGift, "", ShopService::GiftOfPoints);
}

void TaskLayer::giftGetOk() {
    if (ShopService::errorCode > 0) return ErrorManage::showErrorMsg(ShopService::errorCode);
    addChild(new RewardShow(ShopService::iresult), 100);
    showOpenedGift();
}

void TaskLayer::showOpenedGift() {
    Node* button = buttonMenu->getChildByTag(GiftButton);
    // The hidden button marks the gift as opened, so that a later reply does not add the picture
    // twice.
    if (!button->isVisible()) return;
    button->setVisible(false);
    addImageSprite(this, "mainscene/001down.png", GiftPlace, 2, false);
}

// A claim

void TaskLayer::finishTaskById() {
    if (!selectedRow) return;
    const FieldMap task = TaskBase().getTaskContent(selectedRow->itemNumber);
    if (task.empty() || task.number("task_type") == -1) return;
    // Kept for the reply, as the player may choose another row while the claim is under way.
    claimedTask = selectedRow->itemNumber;
    ask(Asker::Player, &TaskLayer::finishTaskByIdOk, &TaskService::getTaskReward, task.number("task_type"),
        task.number("star"));
}

void TaskLayer::finishTaskByIdOk() {
    if (TaskService::errorCode > 0) return ErrorManage::showErrorMsg(TaskService::errorCode);
    // Must be read before ShowReward::create, which takes the finished tasks over and leaves
    // `vmapTasklist` empty. 0 stands for no next task.
    const int nextTaskId = ServiceBase::vmapTasklist.empty() ? 0 : TaskService::iVal;
    ShowReward::create()->showReward();
    // The list may have come anew meanwhile, with another task in its place.
    if (!selectedRow || selectedRow->itemNumber != claimedTask) return getData();

    selectedRow->itemValue.clear();
    removeTaggedChildren(selectedRow);
    goOnWith(nextTaskId);
    // After goOnWith, because it counts from `taskRows`, where the claimed task has just been
    // replaced.
    countClaims();
    changeContent(selectedRow->itemNumber);
}

/// The claimed row takes the next task of its line, if there is one.
void TaskLayer::goOnWith(int nextTaskId) {
    const auto taskRow = findTaskRow(selectedRow->itemNumber);
    if (taskRow == taskRows.end()) return;
    const FieldMap next = TaskBase().getTaskContent(nextTaskId);
    if (next.empty()) {
        // Takes the goal away, so that countClaims no longer counts this row.
        taskRow->erase("sum");
        return;
    }
    // The way to a task is looked up here by the row's number, so the new task has to be known
    // before the row carries it.
    taskDefs[next.text("task_id")] = next;
    // Progress normally runs on along the line: after 30 of 30, a next goal of 50 starts at 30 /
    // 50. The line that counts anew starts at 0 / 50.
    const int done = next.number("task_type") == CountsAnew ? 0 : taskRow->number("left");
    *taskRow = {{"task_id", next.text("task_id")}, {"left", intToString(done)}, {"sum", next.text("param")}};
    selectedRow->itemNumber = nextTaskId;
    showProgress(selectedRow, done, next.number("param"));
    // Without a goal the text would read like "30 / 0", so only the full bar is left to see.
    selectedRow->getChildByTag(RowProgress)->setVisible(next.number("param") > 0);
}
