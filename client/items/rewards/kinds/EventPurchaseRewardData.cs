namespace Korvo.Game.Rewards;

using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>A purchase that was paid with the currency of an event.</summary>
public sealed class EventPurchaseRewardData(ItemFactory itemFactory) : RewardData(itemFactory)
{
    public sealed class EventPurchaseRewardFactory : Factory<EventPurchaseRewardData>;
}
