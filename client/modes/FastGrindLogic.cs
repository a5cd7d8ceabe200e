namespace Korvo.GrindBattles;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Remote;

/// <summary>Knows which materials the heroes can fetch from an expedition without the player.</summary>
public sealed class FastGrindLogic(CampaignStorage campaignStorage, UnitStorage unitStorage, PlayerLimits playerLimits)
{
    /// <summary>Whether they are sure to win some level of its expedition by themselves.</summary>
    public bool TryGetHighest100WinMission(GrindBuyResourceDTO resource) =>
        campaignStorage.GetGrindProgress(resource.TemplateId)?.LevelsMissionId?.Exists(IsSureWin) ?? false;

    bool IsSureWin(GrindMissionInfo level)
    {
        if (!level.AutoBattle || campaignStorage.FindMissionByName(level.MissionId) is not { } mission) return false;
        int power = unitStorage.GetMaxUnitsPowerForDeck(Math.Min(playerLimits.BattleHeroLimit, mission.DeckSizeUnit));
        return mission.GetAutoBattleProbability(power) is AutoBattleProbability.Success or AutoBattleProbability.Pointless;
    }
}
