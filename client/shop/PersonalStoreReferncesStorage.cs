namespace Korvo.Game.Shop;

/// <summary>What the server has last offered to this player.</summary>
public sealed class PersonalStoreReferncesStorage
{
    /// <summary>Null until it has offered anything.</summary>
    public PersonalStoreContainer references;

    public bool TryGetSlotOfferData(out string modifierSKU) => (modifierSKU = references?.SlotOffer ?? "") != "";
    public bool TryGetInventoryLimitOfferData(out string modifierSKU) => (modifierSKU = references?.InventoryLimitOffer ?? "") != "";

    /// <summary>False only while no boosts are offered at all; the list may be empty even so.</summary>
    public bool TryGetBuildingBoostData(string boostLabel, out List<BuildingBonusStoreOffer> offers)
    {
        offers = references?.BuildingBonusOffers?.FindAll(offer => offer.Label == boostLabel) ?? [];
        return references?.BuildingBonusOffers != null;
    }
}
