#pragma once

#include <string>

#include "frame/screens/BasicPopLayer.h"

class CursorTextField;
class CustomMenu;
class Sprite;

/// What the player's guild tells the world and its members. Who leads the guild may write both anew.
class GuildNotice : public BasicPopLayer {
public:
    /// Role 3 only reads.
    GuildNotice(int role, std::string userId, std::string guildId);

    void onEnter() override;

private:
    void getNoticeCallback();
    void addText(const std::string& text, int size, float top, float height);
    CursorTextField* addField(const std::string& text, float top, float maxLength);
    void okMenuItemCallback();
    void changeNoticeCallback();
    void cancelMenuItemCallback() { exitAction(this); }

    int role;
    std::string userId;
    std::string guildId;
    std::string noticeText;
    std::string descText;
    Sprite* background = nullptr;
    CustomMenu* menu = nullptr;
    CursorTextField* descField = nullptr;
    CursorTextField* noticeField = nullptr;
};
