// The cards that a training can use up, and the choice among them. The choice holds one, or a stone with its charm.

#include <algorithm>

#include "cards/SkillSprite.h"
#include "data/UserCardInfo.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/PlayerCards.h"
#include "frame/widgets/BarScrollView.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/CustomMenuItem.h"
#include "training/Materials.h"
#include "training/TrainPopLayer.h"

namespace {

constexpr Size ListSize(358, 385);
// The place within the panel. Added to PanelPlace it gives (-447, -186) in this layer, so the
// corner (121, 134) of ListArea fits while the layer's origin lies at (568, 320) on the stage.
// Moving the list or the panels means changing ListArea by hand as well.
constexpr Point ListPlace(20, 123);
/// The same on the stage, for what takes touches in it.
constexpr Rect ListArea(121, 134, 358, 385);
// Counted into the row height both in setMaterialsView and in createRow; the two have to agree, or
// the rows no longer fill the content exactly.
constexpr float RowGap = 6;
/// Skills up to this one belong to material, and are always worth a look.
constexpr int LastMaterialSkill = 10099;

}  // namespace

// Depends on the tab: anything but the star tab gets the skill pair. Both are static, so the
// reference outlives a change of tab.
const TrainPopLayer::Pairing& TrainPopLayer::getPairing() const {
    static constexpr Pairing star{StarStone, StarCharm, "mcardError2"};
    static constexpr Pairing skill{SkillStone, SkillCharm, "mcardError5"};
    return m_tabItem == TAB_STAR_UPGRADE ? star : skill;
}

/// In the order of the player's card lists.
std::vector<std::string> TrainPopLayer::getUpgradeMCards() const {
    UserCardInfo* cards = UserCardInfo::getInstance();
    const std::string& id = m_card->ucardId;
    std::vector<std::string> usable;
    if (m_tabItem == TAB_STAR_UPGRADE) {
        // A card that cannot rise, or has nothing to rise with, leaves the list empty, and so does
        // the skill branch.
        if (cards->canStarUpgrade(id) && cards->hasStarUpgradeMCard(id, m_groupCardIds))
            cards->getSameCardsOfStar(id, stringToInt(m_card->cardId), usable);
    } else if (cards->canSkillUpgrade(id) && cards->hasSkillUpgradeMCard(id, m_groupCardIds)) {
        cards->getSameSkillList(id, usable);
    }
    if (usable.empty()) return usable;
    // Sorted only for the binary search below. The order that the player sees is that of
    // `offered`, which erase_if keeps.
    std::ranges::sort(usable);
    std::vector<std::string> offered =
        cards->getUserCardIds(baseInfo.gameUserInfo.text("user_id"), m_groupCardIds, true);
    // Ids without a card have to go here, since setMaterialsView uses the card it looks up without
    // a check.
    std::erase_if(offered, [&](const std::string& ucardId) {
        return !findUserCard(ucardId) || !std::ranges::binary_search(usable, ucardId);
    });
    return offered;
}

/// A list that is there already stays where it was scrolled to. What the player has tapped last is chosen, whichever
/// row it is in by now; once it is used up, the next one takes its place.
void TrainPopLayer::showMaterialCard() {
    // Copied, because removeMaterialCards clears the rows. The ids find the row again even if its
    // index has changed.
    std::vector<std::string> tapped;
    if (m_selectedRow < m_materials.size()) tapped = m_materials[m_selectedRow].ucardIds;
    const float scrolled = m_mcardView ? m_mcardView->getScrolled() : 0;
    removeMaterialCards();
    // Without a card the old list is gone and no new one comes; the panel's texts stay as they
    // were.
    if (!m_card) return;
    setMaterialsView(getUpgradeMCards());
    m_mcardView->setScrolled(scrolled);
    // If the tapped cards are gone, the index stays: with row 1 of three used up, the former row 2
    // now has index 1 and is taken. If it was the last row, the index is past the end and nothing
    // gets marked.
    if (const Material* material = findMaterial(tapped)) m_selectedRow = size_t(material - m_materials.data());
    // A charm is not chosen by itself here, as it needs its stone.
    if (m_selectedRow < m_materials.size() && m_materials[m_selectedRow].card->cardId != getPairing().charm)
        markMaterial(m_materials[m_selectedRow]);
    flushMaterial();
}

/// The row with any of these cards.
TrainPopLayer::Material* TrainPopLayer::findMaterial(const std::vector<std::string>& ucardIds) {
    // One common id is enough, so a row that has lost some of its cards is still found. An empty
    // list of ids finds none.
    const auto row = std::ranges::find_if(m_materials, [&](const Material& material) {
        return std::ranges::find_first_of(material.ucardIds, ucardIds) != material.ucardIds.end();
    });
    return row == m_materials.end() ? nullptr : &*row;
}

// The rows, cards and marks that m_materials points to hang below the view, so the view and the
// vector have to go together.
void TrainPopLayer::removeMaterialCards() {
    if (m_mcardView) m_mcardView->removeFromParent();
    m_mcardView = nullptr;
    m_materials.clear();
}

// The former list must have been removed: rows are appended to m_materials, and m_mcardView is
// overwritten.
void TrainPopLayer::setMaterialsView(const std::vector<std::string>& ucardIds) {
    const FrontCard* previous = nullptr;
    for (const std::string& ucardId : ucardIds) {
        const FrontCard* card = findUserCard(ucardId);
        // Only neighbours are compared. Cards in the order A A B A make three rows, with two, one
        // and one card.
        if (!previous || !card->isEqual(previous)) m_materials.emplace_back();
        m_materials.back().ucardIds.push_back(ucardId);
        previous = card;
    }
    // This sprite is made only to measure the height of a row.
    const float height = Sprite::create("train/row.png")->getSize().height + RowGap;
    m_mcardView = BarScrollView::create(ListSize);
    m_mcardView->setContentSize({ListSize.width, height * float(m_materials.size())});
    m_mcardView->setDirection(BarScrollViewDirection::Vertical);
    m_mcardView->setTouchPriority(touchPriority - 2);
    m_mcardView->setPosition(ListPlace);
    getMaterialPanel().layer->addChild(m_mcardView, 40);
    // Only now, since createRow counts down from the content height, which must already cover all
    // rows.
    for (size_t i = 0; i < m_materials.size(); ++i) createRow(i);
}

void TrainPopLayer::createRow(size_t index) {
    Material& material = m_materials[index];
    Sprite* row = Sprite::create("train/row.png");
    auto* item = new CustomMenuItem(row, row, row, this, &TrainPopLayer::menuCallBack);
    // The index into m_materials, which stays right only while the vector keeps its order and
    // length.
    item->itemNumber = int(index);
    const float height = row->getSize().height + RowGap;
    // y grows upwards, so the first row is at the top. With three rows of height 100, gap
    // included, their centres are at 250, 150 and 50.
    item->setPosition(ListSize.width / 2, m_mcardView->getContentSize().height - height * (float(index) + 0.5f));
    CustomMenu* menu = CustomMenu::create(touchPriority - 1, ListArea);
    menu->setPosition(0, 0);
    menu->addChild(item, 0, BTN_MATERIAL);
    m_mcardView->addChild(menu);
    material.row = row;
    addRowContent(material);  // after its menu has entered, so that it is asked first
}

void TrainPopLayer::addRowContent(Material& material) {
    Node* row = material.row;
    const float height = row->getSize().height;
    // The first card stands for the whole row: the others are equal to it.
    auto* card = new FrontCard(findUserCard(material.ucardIds.front()), true);
    material.card = card;
    card->faceMode = 0;
    card->touchEnabled = true;
    card->touchClip = ListArea;
    card->detailValue = m_infoValue;
    card->initCard(true, touchPriority - 1, true);
    card->setAnchor({0, 0.5f});
    card->setPosition(20, height / 2);
    card->setScale(0.15f);
    row->addChild(card);

    const std::string name = textAfterBlank(card->name) + " x " + intToString(int(material.ucardIds.size()));
    addStrokeLabelAt(row, name, Color::White, 22, {112, height * 3 / 4}, 0);
    const std::string filled = std::string("cards/area/") + card->cardId[3] + "/star.png";
    // Room for colorLevel + 1 stars, the reached ones filled: star 2 with colorLevel 3 draws four,
    // two of them filled.
    for (int i = 0; i < std::max(card->star, card->colorLevel + 1); ++i) {
        const Point point(122 + 25 * float(i), height / 2 - 2);
        if (Sprite* star = addImageSprite(row, i < card->star ? filled : "cards/area/star.png", point, 0, false))
            star->setScale(0.7f);
    }
    addStrokePair(row, getDictText(baseInfo.textDict, "Level1"), intToString(card->level), {112, height / 6 + 4},
                  BaseInfo::colorYellow, Color::White, 22);
    for (int slot = 0; slot < 3; ++slot) {
        const FrontCard::_Skill& skill = getSkill(card, slot);
        const bool shared = skill.skillId == getSkill(m_card, slot).skillId;
        // Shown are skills that the trained card has in the same slot, and those of material. A
        // slot left out keeps its gap, since x comes from the slot: 242, 278 or 314.
        if (skill.skillId <= 0 || (!shared && skill.skillId > LastMaterialSkill)) continue;
        auto* icon = new SkillSprite(skill.skillId, skill.level, touchPriority - 1);
        icon->clipRect = ListArea;
        icon->setScale(0.65f);
        icon->setPosition(242 + 36 * float(slot), height / 6 + 5);
        row->addChild(icon);
    }
}

// Choosing

std::vector<const TrainPopLayer::Material*> TrainPopLayer::getSelectedMCards() const {
    // In the order of the list, not of the taps. The pointers lead into m_materials and end with
    // the next rebuild of the list.
    std::vector<const Material*> chosen;
    for (const Material& material : m_materials)
        if (material.mark) chosen.push_back(&material);
    return chosen;
}

// A tap on a chosen row takes it back, a tap on another one chooses it. Only a stone and its charm
// can stand side by side; otherwise the new choice replaces the old one.
void TrainPopLayer::chooseMaterial(Material& material) {
    m_selectedRow = size_t(&material - m_materials.data());
    const Pairing& pairing = getPairing();
    const std::vector<const Material*> chosen = getSelectedMCards();
    const std::string& cardId = material.card->cardId;
    const std::string partner = cardId == pairing.stone ? pairing.charm : cardId == pairing.charm ? pairing.stone : "";
    // Found out before any mark changes, since the steps below rely on how the choice was at the
    // time of the tap.
    const bool hasPartner =
        std::ranges::any_of(chosen, [&](const Material* other) { return other->card->cardId == partner; });
    if (material.mark) {
        // A charm does nothing without its stone.
        if (cardId == pairing.stone && hasPartner) return showTip(pairing.error);
        unmarkMaterial(material);
    } else {
        // With just the stone chosen, a tapped charm joins it, and the other way round. In other
        // cases the choice starts anew.
        if (chosen.size() != 1 || !hasPartner) unmarkAll();
        // A charm tapped first brings along the first stone in the list.
        if (cardId == pairing.charm && !hasPartner && !choosePartner()) return showTip(pairing.error);
        markMaterial(material);
    }
    flushMaterial();
}

// Marks the stone without refreshing the panel; that is left to the caller, once the charm is
// marked too.
bool TrainPopLayer::choosePartner() {
    const auto stone = std::ranges::find_if(
        m_materials, [this](const Material& material) { return material.card->cardId == getPairing().stone; });
    if (stone == m_materials.end()) return false;
    markMaterial(*stone);
    return true;
}

/// In a list that has come anew. Where some of it is gone, the choice that the list came with stands.
void TrainPopLayer::chooseAgain(const std::vector<std::vector<std::string>>& chosen) {
    std::vector<Material*> found;
    for (const std::vector<std::string>& ucardIds : chosen) found.push_back(findMaterial(ucardIds));
    // Checked before anything is unmarked, so that a missing row leaves the present choice whole.
    if (std::ranges::count(found, nullptr) > 0) return;
    unmarkAll();
    for (Material* material : found) markMaterial(*material);
    flushMaterial();
}

// For rows without a mark only: a second one would replace the pointer, and the first could no
// longer be removed.
void TrainPopLayer::markMaterial(Material& material) {
    const Size size = material.row->getSize();
    material.mark = Sprite::create("cards/selectcard.png");
    material.mark->setScale(1.32f, 0.97f);
    material.mark->setPosition(size.width / 2, size.height / 2);
    material.row->addChild(material.mark, 0);
}

void TrainPopLayer::unmarkMaterial(Material& material) {
    // A row without a mark passes unchanged, which lets unmarkAll go through the whole list.
    if (material.mark) material.mark->removeFromParent();
    material.mark = nullptr;
}

void TrainPopLayer::unmarkAll() {
    for (Material& material : m_materials) unmarkMaterial(material);
}

/// After each change of the choice: what it does and costs.
void TrainPopLayer::flushMaterial() {
    const std::vector<const Material*> chosen = getSelectedMCards();
    m_charge = 0;
    // A star stone with its charm comes to 10000 + 10000 = 20000; an empty choice costs 0.
    for (const Material* material : chosen) m_charge += calculateCharge(material->card);
    MaterialPanel& panel = getMaterialPanel();
    resetStrokeLabelText(panel.consume, intToString(m_charge));
    resetStrokeLabelText(panel.count, intToString(int(chosen.size())));
    showNextUp();
}

int TrainPopLayer::calculateCharge(const FrontCard* material) {
    // Other cards cost by their value: 250 makes 2500 gold. Material has fixed prices.
    if (!isMaterial(material->cardId)) return 10 * material->getValue();
    return material->cardId == StarStone || material->cardId == StarCharm ? 10000 : 1000;
}
