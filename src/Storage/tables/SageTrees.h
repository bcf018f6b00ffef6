// The sage skill trees as data: which skill stands at which place, and what it hangs from. Places count from 1.
#pragma once

#include <vector>

struct SageSkill {
    const char* id;
    const char* title;
    const char* description;
};

// Places in the same tree; 0 is none.
struct SageLinks {
    int first = 0, second = 0;
};

struct SageTree {
    const char* type;
    std::vector<SageSkill> skills;
    std::vector<SageLinks> links; // one for each skill
};

extern const std::vector<SageTree> sageTrees;
