namespace Korvo.Game.Shop;

/// <summary>Everything that the player can buy now.</summary>
public sealed class PersonalStoreContainer
{
    public List<InGameStore> StoreOffers;

    /// <summary>The key of the entry that sells another craft slot; null if there is none.</summary>
    public string SlotOffer;

    /// <summary>The key of the entry that sells more room in the inventory; null if there is none.</summary>
    public string InventoryLimitOffer;

    public List<BuildingBonusStoreOffer> BuildingBonusOffers;
    public List<PremiumStore> StaticPremium = [];
    public List<PremiumStore> DynamicPremium = [];
    public List<DoubleOffer> DoubleOffers = [];

    /// <summary>The keys of the daily items that the player has already taken today.</summary>
    public List<string> CollectingFreeDailyItems = [];

    /// <summary>When the free daily items are available again, in Unix seconds.</summary>
    public long FreeDailyItemsTimeToUpdate;
}

/// <summary>The entry of the shop that sells a boost for a building.</summary>
public sealed class BuildingBonusStoreOffer
{
    public string Label;
    public string StoreOfferId;
    public string ModifierId;
}
