namespace Korvo.Game.Player;

using Korvo.Game.DTO;

/// <summary>A battle to be fought again and again, for materials.</summary>
public sealed class GrindMission(MissionDTO config) : BaseMission(config)
{
    /// <summary>The first reward that is not money.</summary>
    public ItemBase MainReward;
}
