#include "features/skills/SkillChains.h"

#include "Storage/Character.h"

const std::vector<SkillChain> skillChains = {
    {1, "evasion", {"skill_39", "skill_271", "skill_272", "skill_273", "skill_274", "skill_275"}},
    {1, "blade_of_wind", {"skill_85", "skill_276", "skill_277", "skill_278", "skill_279"}},
    {1, "wind_peace", {"skill_161", "skill_280", "skill_281", "skill_282"}},
    {1, "dance_of_fujin", {"skill_151", "skill_283", "skill_284"}},
    {1, "breakthrough", {"skill_285", "skill_286"}},
    {2, "fire_power", {"skill_36", "skill_220", "skill_221", "skill_222", "skill_223", "skill_224"}},
    {2, "hell_fire", {"skill_86", "skill_225", "skill_226", "skill_227", "skill_228"}},
    {2, "fire_energy", {"skill_162", "skill_229", "skill_230", "skill_231"}},
    {2, "rage", {"skill_152", "skill_232", "skill_233"}},
    {2, "phoenix", {"skill_234", "skill_235"}},
    {3, "charge", {"skill_35", "skill_288", "skill_289", "skill_290", "skill_291", "skill_292"}},
    {3, "flash", {"skill_87", "skill_293", "skill_294", "skill_295", "skill_296"}},
    {3, "bundle", {"skill_163", "skill_297", "skill_298", "skill_299"}},
    {3, "armor", {"skill_153", "skill_300", "skill_301"}},
    {3, "boost", {"skill_302", "skill_303"}},
    {4, "golem", {"skill_59", "skill_237", "skill_238", "skill_239", "skill_240", "skill_241"}},
    {4, "absorb", {"skill_88", "skill_242", "skill_243", "skill_244", "skill_245"}},
    {4, "rocks", {"skill_164", "skill_246", "skill_247", "skill_248"}},
    {4, "embrace", {"skill_154", "skill_249", "skill_250"}},
    {4, "gaunt", {"skill_251", "skill_252"}},
    {5, "renewal", {"skill_60", "skill_254", "skill_255", "skill_256", "skill_257", "skill_258"}},
    {5, "bundle", {"skill_89", "skill_259", "skill_260", "skill_261", "skill_262"}},
    {5, "prison", {"skill_165", "skill_264", "skill_263", "skill_265"}},
    {5, "shield", {"skill_155", "skill_266", "skill_267"}},
    {5, "shark", {"skill_268", "skill_269"}},
    {7, "sealing", {"skill_706", "skill_726"}},
};

int SkillChain::step() const
{
    int step = int(skills.size());
    while (step > 0 && !Character.isItemOwned(skills[step - 1]))
        --step;
    return step;
}
