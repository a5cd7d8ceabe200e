namespace Korvo.Game.Rewards;

using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.Game.DTO;

/// <summary>The offer to improve the result of a craft. The rewards change with the player's answer.</summary>
public sealed class CraftOfferRewardData(ItemFactory itemFactory) : RewardData(itemFactory)
{
    CraftOfferRewardContainer _container;

    public OfferItem OfferItem => _container?.Offer as OfferItem;
    public override List<ItemBase> Rewards => _rewards = CreateRewards(_container?.GetRewards());

    public override void SetRewardContainer(BaseRewardContainer container) =>
        _container = container as CraftOfferRewardContainer;

    public sealed class CraftOfferFactory : Factory<CraftOfferRewardData>;
}
