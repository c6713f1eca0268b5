/*
 * Polls the notice service and turns its replies into rows for two independent readers. Two timers
 * take turns: the slow one sends a request and stops, then the fast one waits for the service to
 * finish and starts the slow one again, so requests of this reader never overlap. A reply without
 * an error is compared with the one before it, and what is new is reworded and appended to both
 * lists.
 */
#include "home/AnounceReader.h"

#include <algorithm>
#include <utility>

#include "data/CardBase.h"
#include "engine/base/PropertyList.h"
#include "engine/stage/Director.h"
#include "frame/app/FactorManage.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/network/ErrorCodes.h"
#include "frame/network/ServiceBase.h"
#include "frame/session/BaseInfo.h"
#include "home/NoticeService.h"

namespace {

constexpr float ReadInterval = 15;
constexpr int MostRows = 200;

bool isSignedOut() {
    return baseInfo.gameUserInfo.text("sid").empty();
}

/// Where nobody reads for hours only the newest rows are worth keeping.
void append(FieldMapList& list, const FieldMapList& rows) {
    list.insert(list.end(), rows.begin(), rows.end());
    // The oldest rows stand in front: of 230 the first 30 go.
    if (list.size() > MostRows) list.erase(list.begin(), list.end() - MostRows);
}

}  // namespace

AnounceReader* AnounceReader::getInstance() {
    static AnounceReader* reader = new AnounceReader;
    return reader;
}

void AnounceReader::startReadAnounceTimer() {
    Director::get().schedule(this, &AnounceReader::readAnounceData, ReadInterval);
}

void AnounceReader::stopReadAnounceTimer() {
    Director::get().unschedule(this, &AnounceReader::readAnounceData);
}

void AnounceReader::readAnounceData() {
    // When no request goes out, the slow timer simply runs on and tries again at its next turn.
    if (isSignedOut() || !NoticeService::getInstance()->getNotices()) return;
    stopReadAnounceTimer();
    Director::get().scheduleRealTime(this, &AnounceReader::readAnounceDataOk, ServiceBase::PollInterval);
}

void AnounceReader::readAnounceDataOk() {
    if (NoticeService::bRun) return;
    Director::get().unschedule(this, &AnounceReader::readAnounceDataOk);
    startReadAnounceTimer();
    BasicScene* scene = FactorManage::getScene();
    // Nobody has to run into a session that is gone.
    if (NoticeService::errorCode == errors::SessionLost && scene && !isSignedOut()) scene->renewSession();
    // After an error `lastReply` stays as it was, so the next good reply is still compared with
    // the last good one.
    if (NoticeService::errorCode > 0) return;
    if (scene) scene->catchUp();
    const FieldMapList known = std::exchange(lastReply, NoticeService::vresult);
    // `lastReply` keeps the rows as the server sent them. Rewording them there would make the next
    // comparison miss them and report them again.
    FieldMapList rows = lastReply;
    // After a reply of A and B, a reply of B and C leaves only C.
    std::erase_if(rows, [&known](const FieldMap& row) { return std::ranges::count(known, row) > 0; });
    for (FieldMap& row : rows) congratulate(row);
    append(vmapAnounceList, rows);
    append(vmapAnounceTmp, rows);
}

void AnounceReader::retrieveAnounceList(FieldMapList& rows) {
    rows = std::exchange(vmapAnounceList, {});
}

void AnounceReader::retrieveAnounceTmp(FieldMapList& rows) {
    rows = std::exchange(vmapAnounceTmp, {});
}

void AnounceReader::clear() {
    lastReply.clear();
    vmapAnounceList.clear();
    vmapAnounceTmp.clear();
}

void AnounceReader::congratulate(FieldMap& row) {
    // A second pass would take the card's name in "content" for an event code, so reworded rows
    // are left alone.
    if (row.text("card_id").empty() || row.has("Congratulation")) return;
    const std::string& event = row.text("content");
    const char* what = event == "1" ? "Up" : event == "2" ? "Up5" : "Get";
    row["Congratulation"] =
        getDictText(baseInfo.textDict, "Congratulation") + row.text("user_name") + getDictText(baseInfo.textDict, what);
    row["content"] = CardBase::getInstance()->getCardById(row.text("card_id")).text("name");
}
