namespace Korvo.Game.Shop;

/// <summary>Everything that the player can buy now.</summary>
public sealed class PersonalStoreContainer
{
    public List<InGameStore> StoreOffers;

    /// <summary>The entry that buys another craft slot.</summary>
    public string SlotOffer;

    /// <summary>The entry that buys more room in the inventory.</summary>
    public string InventoryLimitOffer;

    public List<BuildingBonusStoreOffer> BuildingBonusOffers;
    public List<PremiumStore> StaticPremium = [];
    public List<PremiumStore> DynamicPremium = [];
    public List<DoubleOffer> DoubleOffers = [];
    public List<string> CollectingFreeDailyItems = [];
    public long FreeDailyItemsTimeToUpdate;
}

/// <summary>The entry that sells a boost for a building.</summary>
public sealed class BuildingBonusStoreOffer
{
    public string Label;
    public string StoreOfferId;
    public string ModifierId;
}
