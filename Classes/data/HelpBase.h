#pragma once

#include <string>

#include "frame/session/BaseInfo.h"

/// The pages of the help browser, and the tips that other screens show.
class HelpBase {
public:
    /// Adds the entries of a page to `list`, "img_path" and "help_title" each; six to a page, the first page is 1.
    void getData(int page);
    /// Counts all entries into `count`.
    void getCount();

    /// A tip of that kind, each as likely as any other; "" when there is none.
    std::string getDialogContent(int type);

    FieldMapList list;
    int count = 0;
};
