#pragma once

#include "frame/widgets/BarScrollView.h"

// The upright lists of the pop-ups about events and tasks. A window is told around the pop-up's origin.

/// Shows the top of an empty container of that size. It is asked two before its pop-up.
BarScrollView* createRowList(Rect window, Size content, int popupPriority);
void scrollToTop(BarScrollView* list);
/// Where the window lies on the stage once the pop-up stands: what has scrolled out of it cannot be pressed.
Rect getStageWindow(Rect window);
/// The height of a row's middle in its container, the first row being the uppermost.
float getRowY(int index, int count, float rowHeight);
/// Nothing for a picture that is not there.
Size getPictureSize(const char* path);
