namespace Korvo.Game.Player;

using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>One difficulty level of an expedition, which the player can repeat for materials.</summary>
public sealed class GrindMission(MissionDTO config, MissionContext context, CampaignStorage campaignStorage)
    : BaseMission(config, context)
{
    /// <summary>
    /// The id of the expedition. Empty if another mission is the marker of the expedition on the map.
    /// </summary>
    public string GrindId { get; private set; } = "";

    public override string MarkerId => GrindId;

    public override MissionState State
    {
        get
        {
            if (GrindId == "")
                return base.State;
            bool isUnlocked = campaignStorage.GetGrindProgress(GrindId) is { IsUnlocked: true };
            return isUnlocked ? MissionState.Active : MissionState.Close;
        }
    }

    /// <summary>The first reward that is not coins.</summary>
    public ItemBase MainReward => Reward.Find(item => item.ItemId != PlayerCurrencies.SOFT);

    public override BattleType GetBattleType() => BattleType.GRIND;

    public void MakeRootGrind(string grindId) => GrindId = grindId;

    public sealed class GrindMissionFactory : Factory<MissionDTO, GrindMission>;
}
