namespace Korvo.Game.Rewards;

/// <summary>An offer among the rewards. It grants its better item only once it is accepted.</summary>
[Variant(RewardsType.CraftOffer)]
public sealed class CraftOfferRewardContainer : SimpleRewardContainer
{
    /// <summary>The client's own; nothing for it comes with the record.</summary>
    [JsonIgnore]
    public ICraftOffer Offer;

    public CraftOfferRewardContainer() { }

    public CraftOfferRewardContainer(ICraftOffer offerItem)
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

    public override List<InventoryItemDto> GetRewards() => Offer is { IsAccepted: true } ? Reward : [];
}

/// <summary>What a reward needs to know of an offer.</summary>
public interface ICraftOffer
{
    ShortItemDto ImrovedItem { get; }
    bool IsAccepted { get; }
}
