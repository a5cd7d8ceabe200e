namespace Korvo.Game.Shop;

/// <summary>Everything that the player can buy now.</summary>
public sealed class PersonalStoreContainer
{
    public List<InGameStore> StoreOffers;

    /// <summary>The entries that buy another craft slot and more room in the inventory.</summary>
    public string SlotOffer,
        InventoryLimitOffer;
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
