namespace Korvo.Game.Rewards;

using Korvo.Engine;
using Korvo.Game.DTO;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>What the ladder gives; it comes in the ladder's own chest.</summary>
public sealed class LadderRewardData(ItemFactory itemFactory) : RewardData(itemFactory)
{
    [Unused]
    public override bool IsNeedShowChestView => true;
    public override string OpenHandlerViewEventName => SHOW_LADDER_REWARD;

    public sealed class LadderRewardFactory : Factory<LadderRewardData>;
}
