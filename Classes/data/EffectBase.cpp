/*
 * Reads skills from gs_skill, either all at once as a map by number or a single one by its id,
 * with the same columns in both.
 */
#include "data/EffectBase.h"

#include "data/SqliteHelper.h"
#include "frame/helpers/TextHelpers.h"

// Ends without a WHERE, so that getSkills can run it as it stands and getSkillByID can append its
// condition.
static const std::string selectSkills =
    "SELECT skill_id, name, effect, description, ispeed, smove, istart, ieffect, imove, iend, imovetime, idelay, "
    "beffectrepeat, bstart, beffect, bmove, bend, bwaitstart, bwaiteffect, bwaitmove, bwaitend, "
    "iwaitstart, iwaiteffect, iwaitmove, iwaitend, fxstart1, fystart1, fxmove1, fymove1, fxmove2, fymove2, "
    "fxend1, fyend1, color1, color2, color3, rule, fx1, fy1, fx2, fy2, status, type, scene, iendtime, pic, "
    "explain, explainbase, explainup, explainbase1, explainup1, step, scope, period, "
    "saudio1, saudio2, iaudio1, iaudio2, skilltype, ce, icewaittime, ice, icestep, bcontinue, icontinue, explain2 "
    "FROM gs_skill";

std::map<int, FieldMap> EffectBase::getSkills() {
    std::map<int, FieldMap> skills;
    for (FieldMap& row : SqliteHelper::select(selectSkills)) {
        // Read before the row is moved away, which would leave nothing to take the id from.
        const int id = stringToInt(row["skill_id"]);
        skills[id] = std::move(row);
    }
    return skills;
}

FieldMap EffectBase::getSkillByID(std::string skillId) {
    return SqliteHelper::selectRow(selectSkills + " WHERE skill_id = " + sqlQuote(skillId));
}
