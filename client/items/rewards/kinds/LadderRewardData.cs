namespace Korvo.Game.Rewards;

using Korvo.Engine;
using Korvo.Game.DTO;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>A reward of the ladder. It is shown in a chest of its own.</summary>
public sealed class LadderRewardData(ItemFactory itemFactory) : RewardData(itemFactory)
{
    [Unused]
    public override bool IsNeedShowChestView => true;
    public override string OpenHandlerViewEventName => SHOW_LADDER_REWARD;

    public sealed class LadderRewardFactory : Factory<LadderRewardData>;
}
