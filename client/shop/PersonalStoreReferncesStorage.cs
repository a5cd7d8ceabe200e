namespace Korvo.Game.Shop;

/// <summary>The shop data that the server has sent last for this player.</summary>
public sealed class PersonalStoreReferncesStorage
{
    /// <summary>Null until the server has sent the data.</summary>
    PersonalStoreContainer _references;

    /// <summary>When the next gifts become available, in Unix seconds.</summary>
    public long FreeDailyItemsTimeToUpdate => _references?.FreeDailyItemsTimeToUpdate ?? 0;

    public void UpdateData(PersonalStoreContainer record) => _references = record;

    /// <summary>Finds the item that sells the player another slot for crafts.</summary>
    public bool TryGetSlotOfferData(out string modifierSKU)
    {
        modifierSKU = _references?.SlotOffer ?? "";
        return modifierSKU != "";
    }

    /// <summary>Finds the item that sells the player more storage space.</summary>
    public bool TryGetInventoryLimitOfferData(out string modifierSKU)
    {
        modifierSKU = _references?.InventoryLimitOffer ?? "";
        return modifierSKU != "";
    }

    /// <summary>
    /// Finds the boosts with this label. Returns false if the server has sent no list of boosts. If it returns true,
    /// the result can still be empty.
    /// </summary>
    public bool TryGetBuildingBoostData(string boostLabel, out List<BuildingBonusStoreOffer> offers)
    {
        offers = _references?.BuildingBonusOffers?.FindAll(offer => offer.Label == boostLabel) ?? [];
        return _references?.BuildingBonusOffers != null;
    }

    /// <summary>
    /// Whether the item is no longer available today: the player has taken the gift, or has bought all of a limited
    /// item.
    /// </summary>
    public bool TryGetDailyFreeItem(string itemId) => _references?.CollectingFreeDailyItems?.Contains(itemId) ?? false;
}
