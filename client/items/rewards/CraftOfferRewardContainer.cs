namespace Korvo.Game.Rewards;

using Korvo.Game.Craft;
using Korvo.Game.DTO;

/// <summary>An offer among the rewards. It grants its better item only once it is accepted.</summary>
public sealed class CraftOfferRewardContainer : SimpleRewardContainer
{
    public OfferItem Offer;

    public CraftOfferRewardContainer(OfferItem offerItem)
    {
        var improved = offerItem.ImrovedItem;
        Offer = offerItem;
        Reward =
        [
            new()
            {
                TemplateId = improved.Id,
                Count = improved.Value,
                Types = improved.Type,
            },
        ];
    }

    public override RewardsType RewardType => RewardsType.CraftOffer;

    public override List<InventoryItemDto> GetRewards() => Offer.IsAccepted ? Reward : [];
}
