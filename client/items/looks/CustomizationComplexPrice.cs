/*
 * Works out what the selected skins, dye, pattern and transmog cost for one piece of gear.
 * UpdatePrice compares each selection with what the piece already has, collects a price list for
 * each real change, and adds these up into one sorted price. From that it sets all public fields,
 * which the properties and GetPriceInRubies only read. Until it has run, they describe no price
 * and no changes, and after any new selection it must run again.
 */
namespace Korvo.Game.Skins;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;

/// <summary>The price of the customizations that are selected for a piece, and whether they change anything.</summary>
public sealed class CustomizationComplexPrice(Lazy<ArtifactsStorage> artifactsStorage, Lazy<ItemFactory> itemFactory)
{
    /// <summary>
    /// The number of price parts that go into ComplexPrice before the rest moves to
    /// ComplexPriceAdditional.
    /// </summary>
    const int FirstLine = 3;

    /// <summary>The first three parts of the price; null if it is free.</summary>
    public List<ItemBase> ComplexPrice;

    /// <summary>The rest of the price; null if there are no more than three parts.</summary>
    public List<ItemBase> ComplexPriceAdditional;

    /// <summary>The skins that the player gets back; null if there are none.</summary>
    public List<ItemBase> ReturnedItems;

    public bool IsHaveResourcesToCompleteSkinOperation;
    public bool IsSkinOperationFree;
    public bool IsHaveAnyChanges;
    public bool IsContainsLockedSkin;

    /// <summary>
    /// Without changes the button stays hidden, even if the resources flag is false, as it is
    /// before the first update.
    /// </summary>
    public bool IsNeedShowBankButton => !IsHaveResourcesToCompleteSkinOperation && IsHaveAnyChanges;
    public bool IsHaveReturnedItems => ReturnedItems is { Count: > 0 };

    [Unused]
    public bool IsNeedShowReturnedItemsDelimeter => ComplexPrice == null && ReturnedItems != null;

    /// <summary>
    /// Reads only ComplexPrice, not the additional parts, and returns 0 if that list is null.
    /// </summary>
    public long GetPriceInRubies() =>
        ComplexPrice?.Where(item => item.ItemId == PlayerCurrencies.HARD).Sum(item => item.ItemCount) ?? 0;

    /// <summary>
    /// The piece and the skins are used without a null check. The other arguments may be null,
    /// which means that nothing of that kind was selected, reset or returned.
    /// </summary>
    public void UpdatePrice(
        ItemArtifact selectedArtifact,
        OrderedDictionary<string, ItemSkin> selectedSkins,
        ItemDye selectedDye,
        ItemTransmog selectedTransmog,
        ItemShieldPattern selectedPattern,
        List<string> resettedSkins,
        List<ItemBase> returnedItems
    )
    {
        var piece = selectedArtifact;
        var skins = selectedSkins.Values.Where(skin => skin is not (null or ItemSkin_clear)).ToList();
        // Locked skins only set this flag. They are left out of the price below, so selecting
        // nothing but a locked skin gives no changes.
        IsContainsLockedSkin = skins.Exists(skin => !skin.IsRequirementsComplete);

        // The price of each change.
        var changes = skins
            .Where(skin => skin.IsRequirementsComplete && !HasSkin(piece, skin))
            .Select(skin => skin.GetShortPriceForm())
            .ToList();
        // A dye that is already on layer 0 costs nothing and is not a change.
        if (selectedDye is not (null or ItemDye_clear) && !piece.IsTargetDyeApplyed(selectedDye.ItemId, layer: 0))
            changes.Add(selectedDye.GetShortPriceForm());
        if (
            selectedPattern is not (null or ItemShieldPattern_clear)
            && selectedPattern.ItemId != piece.GetApplyedPattern()
        )
            changes.Add(selectedPattern.GetShortPriceForm());
        if (selectedTransmog is not (null or ItemTransmog_clear) && !HasAppearance(piece, selectedTransmog))
            changes.Add(selectedTransmog.GetShortPriceForm());

        // Parts with the same id are merged: a skin for 100 and a dye for 50 of one currency give
        // a single part of 150.
        var price = SumPrices(changes);

        // Removing a customization costs nothing, but is not treated as free, so that the player must confirm it.
        bool isAnyCleared =
            resettedSkins is { Count: > 0 }
            || selectedDye is ItemDye_clear && piece.GetDyeTemplateId(layer: 0) != ""
            || selectedPattern is ItemShieldPattern_clear && piece.GetApplyedPattern() != ""
            || selectedTransmog is ItemTransmog_clear && piece.GetApplyedTransmogId() != "";
        // Counts the price lists and not the summed parts, so a change whose price is empty is
        // still a change.
        IsHaveAnyChanges = changes.Count > 0 || isAnyCleared;
        // Only the listed types make the operation cost something; a price made up of other types
        // counts as free. It is also true if nothing is selected, so read it together with
        // IsHaveAnyChanges.
        IsSkinOperationFree =
            !isAnyCleared
            && !price.Exists(item =>
                item.ItemType
                    is ItemType.COIN
                        or ItemType.BASE_ITEM
                        or ItemType.DYE
                        or ItemType.SKIN
                        or ItemType.SHIELD_PATTERN
            );
        // Checks the whole price, before it is split, so that the additional parts are covered
        // too.
        IsHaveResourcesToCompleteSkinOperation = artifactsStorage.Value.IsHaveItems(
            price,
            compareVisualIdForArtifacts: true
        );
        // Five parts are split into three and two. With exactly three, the second list is null.
        ComplexPrice = ToListOrNull(price.Take(FirstLine));
        ComplexPriceAdditional = ToListOrNull(price.Skip(FirstLine));
        ReturnedItems = ToListOrNull(returnedItems ?? []);
    }

    /// <summary>Adds up the prices of all changes. Currencies come first, then gear, then the rest.</summary>
    List<ItemBase> SumPrices(List<List<ShortItemDto>> prices) =>
        prices
            .SelectMany(parts => parts)
            .GroupBy(part => part.Id, (_, same) => same.First().WithValue(same.Sum(part => part.Value)))
            .Select(sum => itemFactory.Value.GetItem(sum))
            .OfType<ItemBase>()
            .OrderBy(item => item.ItemType != ItemType.COIN)
            .ThenBy(item => item.ItemType != ItemType.BASE_ITEM)
            .ThenBy(item => item)
            .ToList();

    /// <summary>
    /// False if the piece has no slot for the skin or if that slot is empty; the comparison with
    /// true turns the null of an empty slot into false.
    /// </summary>
    static bool HasSkin(ItemArtifact piece, ItemSkin skin) =>
        skin.GetUsedSkinSlot(piece.Config.SkinSlots, out string slot)
        && piece.UsedSkins.GetValueOrDefault(slot)?.EqualsByItemId(skin) == true;

    /// <summary>
    /// Compares the resulting look and not the ids, so a different transmog with the same model and
    /// PvP flag is no change and costs nothing.
    /// </summary>
    static bool HasAppearance(ItemArtifact piece, ItemTransmog transmog) =>
        piece.GetPartModelName() == transmog.GetModelName(piece.IsArtifactForWoman())
        && piece.GetIsPvP() == transmog.IsPvp();

    /// <summary>
    /// Turns an empty result into null, which the fields promise and
    /// IsNeedShowReturnedItemsDelimeter relies on.
    /// </summary>
    static List<ItemBase> ToListOrNull(IEnumerable<ItemBase> items) =>
        items.ToList() is { Count: > 0 } list ? list : null;
}
