namespace Korvo.Game.Rewards;

/// <summary>An offer for a better item, shown among the rewards. It is no reward until the player accepts it.</summary>
[Variant(RewardsType.CraftOffer)]
public sealed class CraftOfferRewardContainer : SimpleRewardContainer
{
    /// <summary>Set by the client, not read from the JSON.</summary>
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

/// <summary>The part of a craft offer that the reward needs.</summary>
public interface ICraftOffer
{
    ShortItemDto ImrovedItem { get; }
    bool IsAccepted { get; }
}
