namespace Korvo.GrindBattles;

using Korvo.Game.Player;

/// <summary>The expedition that the player is busy with.</summary>
public sealed class GrindBattlesStorage(CampaignStorage campaignStorage, UnitStorage unitStorage, PlayerLimits playerLimits)
{
    public FastGrindLogic FastGrindLogic { get; } = new(campaignStorage, unitStorage, playerLimits);
    public bool IsLastAutoBattle { get; set; }
}
