namespace Korvo.Game.Shop;

/// <summary>What the server has last offered to this player.</summary>
public sealed class PersonalStoreReferncesStorage
{
    /// <summary>Null until it has offered anything.</summary>
    PersonalStoreContainer _references;

    public long FreeDailyItemsTimeToUpdate => _references?.FreeDailyItemsTimeToUpdate ?? 0;

    public void UpdateData(PersonalStoreContainer record) => _references = record;

    public bool TryGetSlotOfferData(out string modifierSKU)
    {
        modifierSKU = _references?.SlotOffer ?? "";
        return modifierSKU != "";
    }

    public bool TryGetInventoryLimitOfferData(out string modifierSKU)
    {
        modifierSKU = _references?.InventoryLimitOffer ?? "";
        return modifierSKU != "";
    }

    /// <summary>False only while no boosts are offered at all; the list may be empty even so.</summary>
    public bool TryGetBuildingBoostData(string boostLabel, out List<BuildingBonusStoreOffer> offers)
    {
        offers = _references?.BuildingBonusOffers?.FindAll(offer => offer.Label == boostLabel) ?? [];
        return _references?.BuildingBonusOffers != null;
    }

    /// <summary>Whether nothing is left today of a gift or a good.</summary>
    public bool TryGetDailyFreeItem(string itemId) => _references?.CollectingFreeDailyItems?.Contains(itemId) ?? false;
}
