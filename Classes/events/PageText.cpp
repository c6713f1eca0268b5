/*
 * Splits by counting columns character by character, without regard to where words end.
 */
#include "events/PageText.h"

#include "engine/text/Utf8.h"

std::vector<std::string> breakPageText(const std::string& text) {
    constexpr int MostColumns = 30;
    const std::vector<std::string> characters = utf8::characters(text);
    auto isBlank = [&](size_t at) { return at < characters.size() && characters[at] == " "; };

    std::vector<std::string> lines(1);
    int columns = 0;
    for (size_t at = 0; at < characters.size(); ++at) {
        const bool breaks = isBlank(at) && isBlank(at + 1) && isBlank(at + 2);
        if (breaks) {
            // With the loop's own step this skips all three blanks.
            at += 2;
        } else {
            lines.back() += characters[at];
            columns += characters[at].size() > 1 ? 2 : 1;
        }
        // Checked after adding: 15 wide characters make 30 and stay, the 16th makes 32 and ends
        // the line.
        if (!breaks && columns <= MostColumns) continue;
        lines.emplace_back();
        columns = 0;
    }
    return lines;
}
