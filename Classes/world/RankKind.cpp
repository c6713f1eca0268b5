/*
 * Keeps what sets the rankings apart in one table and builds their tabs from it.
 */
#include "world/RankKind.h"

#include "frame/helpers/MenuHelpers.h"
#include "frame/widgets/CustomMenu.h"

const RankFacts& getFacts(RankKind kind) {
    static constexpr RankFacts facts[] = {
        {"worldrank/person", "exploit_point", "task/exploit.png", "worldrank/personrule.png", 1, 1},
        {"worldrank/guild", "exploit", "task/exploit.png", "worldrank/guildrule.png", 2, 1},
        {"worldrank/kill", "kill_count", "common/kill.png", "worldrank/killrule.png", 1, 3},
        {"worldrank/assist", "help_count", "common/help.png", "worldrank/helprule.png", 1, 4},
    };
    // The kinds count from 1, so Person reads row 0 and Assist row 3. The rows must keep the order
    // of the enum.
    return facts[int(kind) - 1];
}

void addRankTabs(CustomMenu* menu, float x, Object* target, Method<Node*> selector) {
    using enum RankKind;
    float y = 370;
    for (RankKind kind : {Person, Guild, Kill, Assist}) {
        // The tabs stand at 370, 295, 220 and 145; the tag leads the selector back to the kind.
        menu->addChild(createPngMenuItem(target, getFacts(kind).tab, selector, {x, y}), 0, int(kind));
        y -= 75;
    }
}
