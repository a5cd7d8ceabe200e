namespace Korvo.Game.Shop;

/// <summary>The shop data that the server has sent last for this player.</summary>
public sealed class PersonalStoreReferncesStorage
{
    /// <summary>Null until the server has sent the data.</summary>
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

    /// <summary>False only if the server has sent no list of boosts. The result can be empty even if true.</summary>
    public bool TryGetBuildingBoostData(string boostLabel, out List<BuildingBonusStoreOffer> offers)
    {
        offers = _references?.BuildingBonusOffers?.FindAll(offer => offer.Label == boostLabel) ?? [];
        return _references?.BuildingBonusOffers != null;
    }

    /// <summary>Whether the item is used up today: a gift has been taken, or a limited item is sold out.</summary>
    public bool TryGetDailyFreeItem(string itemId) => _references?.CollectingFreeDailyItems?.Contains(itemId) ?? false;
}
