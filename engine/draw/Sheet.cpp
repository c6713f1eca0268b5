/*
 * Packs small pictures into shared textures of 1024 by 1024 pixels. A request takes the first
 * fitting gap in an existing sheet, or else opens a new sheet. The texture pointer handed out does
 * not destroy the texture when released but gives its strip back. It also holds the sheet, so a
 * sheet dropped from the list lives on until its last place is released.
 */
#include "engine/draw/Sheet.h"

#include <SDL.h>

#include <map>
#include <optional>
#include <vector>

#include "engine/draw/Renderer.h"

namespace sheet {

namespace {

constexpr int Side = 1024;
// Pictures above 512 by 128 get no place. Anything within these limits fits into a fresh sheet,
// even with its spare pixel.
constexpr int LargestWidth = Side / 2;
constexpr int LargestHeight = Side / 8;

/// Filled in rows from the top, each as high as the first picture that needed it.
class Sheet {
public:
    Sheet()
        : texture(SDL_CreateTexture(getRenderer(), SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, Side, Side)) {
        // The mark by which isSheet() knows these textures.
        if (texture) SDL_SetTextureUserData(texture, this);
    }
    ~Sheet() {
        if (texture) SDL_DestroyTexture(texture);
    }

    std::optional<SDL_Point> take(int width, int height) {
        for (Row& row : rows) {
            // A row 40 high accepts heights from 20 to 40; lower pictures would waste too much of
            // it.
            if (height > row.height || height < row.height / 2) continue;
            for (auto [left, room] : row.free) {
                if (room < width) continue;
                // The loop variables are copies, so they stay valid after the erasing, and the
                // return keeps the loop from going on over a changed map.
                row.free.erase(left);
                if (room > width) row.free[left + width] = room - width;
                return SDL_Point{left, row.top};
            }
        }
        int top = rows.empty() ? 0 : rows.back().top + rows.back().height;
        if (top + height > Side) return std::nullopt;
        rows.push_back({top, height, {{width, Side - width}}});
        return SDL_Point{0, top};
    }

    void giveBack(SDL_Point corner, int width) {
        for (Row& row : rows) {
            if (row.top != corner.y) continue;
            // Joins the strip with the gaps on both sides. With gaps at 0 to 10 and from 30 to the
            // end, giving back 10 to 30 leaves one gap of 1024. Erasing the right gap first
            // returns its successor, whose predecessor is then the left one.
            auto after = row.free.upper_bound(corner.x);
            if (after != row.free.end() && after->first == corner.x + width) {
                width += after->second;
                after = row.free.erase(after);
            }
            if (after != row.free.begin() && std::prev(after)->first + std::prev(after)->second == corner.x)
                std::prev(after)->second += width;
            else
                row.free[corner.x] = width;
        }
        // Only rows at the end can go, since the next row starts where the last one ends. An empty
        // row further up keeps its height and waits for fitting pictures.
        while (!rows.empty() && rows.back().free.size() == 1 && rows.back().free.begin()->second == Side)
            rows.pop_back();
    }

    SDL_Texture* const texture;

private:
    struct Row {
        int top;
        int height;
        /// Where there is room, and how wide it is.
        std::map<int, int> free;
    };
    std::vector<Row> rows;
};

std::vector<std::shared_ptr<Sheet>>& sheets() {
    static auto& sheets = *new std::vector<std::shared_ptr<Sheet>>;
    return sheets;
}

/// One stays, as there is always a next text.
void giveUpEmpty() {
    Sheet* first = sheets().empty() ? nullptr : sheets().front().get();
    // A use count of one means that only the list holds the sheet, so no place on it is taken.
    std::erase_if(sheets(), [first](const auto& sheet) { return sheet.use_count() == 1 && sheet.get() != first; });
}

}  // namespace

Place take(int width, int height) {
    if (width > LargestWidth || height > LargestHeight) return {};
    giveUpEmpty();
    // A line of pixels stays free between neighbours.
    int room = width + 1;
    std::shared_ptr<Sheet> sheet;
    std::optional<SDL_Point> corner;
    for (size_t i = 0; i < sheets().size() && !corner; ++i) {
        sheet = sheets()[i];
        corner = sheet->take(room, height + 1);
    }
    if (!corner) {
        sheet = std::make_shared<Sheet>();
        // Without a texture the caller gets an empty place, and the failed sheet never enters the
        // list.
        if (!sheet->texture) return {};
        sheets().push_back(sheet);
        corner = sheet->take(room, height + 1);
    }
    // Keeps the widened room, as the spare pixel must be given back too.
    auto giveBack = [sheet, corner, room](SDL_Texture*) { sheet->giveBack(*corner, room); };
    return {std::shared_ptr<SDL_Texture>(sheet->texture, giveBack), Point(corner->x, corner->y)};
}

void giveUpAll() {
    sheets().clear();
}

bool isSheet(SDL_Texture* texture) {
    return texture && SDL_GetTextureUserData(texture);
}

}  // namespace sheet
