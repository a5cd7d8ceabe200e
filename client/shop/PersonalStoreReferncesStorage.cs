namespace Korvo.Game.Shop;

/// <summary>What the server has last offered to this player.</summary>
public sealed class PersonalStoreReferncesStorage
{
    /// <summary>Null until it has offered anything.</summary>
    public PersonalStoreContainer references;

    public bool TryGetSlotOfferData(out string modifierSKU) => (modifierSKU = references?.SlotOffer ?? "") != "";
}
