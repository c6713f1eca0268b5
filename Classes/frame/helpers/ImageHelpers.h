#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/draw/FrameAnimation.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Sprite.h"
#include "frame/session/FieldMap.h"

// Pictures on a parent, the pictures of cards, and what marks a node: a red badge or a running fire border.

/// The picture can be loaded and is at least 2 points wide.
bool isImageUsable(const std::string& path);
/// It is loaded already or lies on disk.
bool isFileKnown(const std::string& path);

/// Whether the second of two pictures is the one to show: the one that is loaded, or it if it lies on disk.
bool preferSecondFile(const std::string& first, const std::string& second);

/// Null, with nothing added, for a picture that is not there. `remember` has its texture given up when the screen calls
/// `releaseRememberedTextures` as it leaves.
Sprite* addImageSprite(Node* parent, const std::string& path, Point point, int z, bool remember);
/// Of a texture that is loaded already; null when it is not.
Sprite* addCachedTextureSprite(Node* parent, const std::string& path, Point point, int z);
void releaseRememberedTextures();

/// The pictures 00001.png, 00002.png ... of a folder; from the tenth on too four zeros stand before the number.
FrameAnimation* createAnimation(const std::string& folder, int count, float secondsPerFrame);
/// Built from the frames the first time a name is asked for, and kept.
FrameAnimation* getCachedAnimation(const std::string& name, const std::vector<Ref<Texture>>& frames, float delay);

/// The tag of badges and fire borders.
constexpr int MarkTag = 119;
/// The red badge near the upper right corner, or at the point. Nothing without a parent.
Sprite* addAlertBadge(Node* parent, float offset, std::optional<Point> point = {});
Sprite* addAlertBadgeAt(Node* parent, float dx, float dy, std::optional<Point> point = {});
/// Sparks that run round the node for ever, in the place of an earlier badge or border.
Particles* addFireBorder(Node* node);
/// Takes away every badge and border.
void removeTaggedChildren(Node* node);

// Where a card's pictures lie: "38517" has them in cards/3/85/1. Body and head may stand in the folder of a higher
// grade. `allowS` admits the "s" pictures where the player prefers them. "" for an id that is none.
std::string getCardImagePath(const std::string& cardId, bool allowS);
std::string getCardBodyPath(const std::string& cardId, bool allowS);
std::string getCardHeadPath(const std::string& cardId, bool allowS);
