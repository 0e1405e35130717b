#pragma once
#include "game/config/Table.h"

namespace vobrk {

// The rewards for a finished run, by mode, progress and rank. A range is least and most. "FirstPass" is paid
// only for the first time.
CONFIG_TABLE(CountConfig, {
    std::string ID;
    int ExpBaseNum, DiamondBaseNum, CertificateBaseNum, FirstPassCertificateNum, DiamondFirstPass,
        ExpFirstPass;
    std::vector<int> AddRange;      // for diamonds and experience
    std::vector<int> PlayerNumAdd;  // for both, by number of players
    int DollMachineCoinBaseNum;
    std::vector<int> DollMachineCoinAddRange, DollMachineCoinPlayerNumAdd;
    int DollMachineFirstPass;
    int CrystalBaseNum;
    std::vector<int> CrystalAddRange, CrystalPlayerNumAdd;
    int CrystalFirstPass;
    int SummonStoneBaseNum;
    std::vector<int> SummonStoneAddRange, SummonStonePlayerNumAdd;
    int SummonStoneFirstPass;
});

// What panels say about a mode's rewards: the usual amount, then the one for the first time.
CONFIG_TABLE(GameTypeRewardIntroduceConfig, {
    std::string ID;
    std::vector<std::string> Diamond, Exp, Star, Certificate, Crystal;
    KEY_OF(MaterialConfig) std::vector<int> GetMaterial;
});

}  // namespace vobrk
