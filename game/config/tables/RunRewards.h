#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(CountConfig, {
    std::string ID;
    int ExpBaseNum, DiamondBaseNum, CertificateBaseNum, FirstPassCertificateNum, DiamondFirstPass,
        ExpFirstPass;
    std::vector<int> AddRange, PlayerNumAdd;
    int DollMachineCoinBaseNum;
    std::vector<int> DollMachineCoinAddRange, DollMachineCoinPlayerNumAdd;
    int DollMachineFirstPass, CrystalBaseNum;
    std::vector<int> CrystalAddRange, CrystalPlayerNumAdd;
    int CrystalFirstPass, SummonStoneBaseNum;
    std::vector<int> SummonStoneAddRange, SummonStonePlayerNumAdd;
    int SummonStoneFirstPass;
});

CONFIG_TABLE(GameTypeRewardIntroduceConfig, {
    std::string ID;
    std::vector<std::string> Diamond, Exp, Star, Certificate, Crystal;
    std::vector<int> GetMaterial;
});

}  // namespace vobrk
