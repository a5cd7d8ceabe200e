namespace Korvo.Game.Player;

using Korvo.Game.DTO;

// The pieces that the craft would use up, and the player's confirmation for them.
public sealed partial class CraftDetailedInfo
{
    readonly List<ArtifactsForCraftData> _usedArtifactsData = [];
    int _acceptedItemForCraft;

    public List<ItemArtifact> ItemsForConfirm { get; private set; } = [];

    [Unused]
    public int ItemsForCraftCount => ItemsForConfirm.Count;
    public int CurrentItemForCraftIndex { get; private set; }

    [Unused]
    public ItemArtifact CurrentItemForCraft => ItemsForConfirm.ElementAtOrDefault(CurrentItemForCraftIndex);

    public bool IsLastItemForCraft => CurrentItemForCraftIndex >= ItemsForConfirm.Count - 1;

    /// <summary>
    /// Whether the player is being asked to confirm the pieces, or has confirmed them. The craft continues when the
    /// popup closes.
    /// </summary>
    public bool IsItemsForCraftInProcess { get; private set; }
    public bool IsItemsForCraftFullyAccepted =>
        IsItemsForCraftInProcess && _acceptedItemForCraft >= ItemsForConfirm.Count;

    public List<ItemArtifact> GetItemsForCraft() =>
        [.. _usedArtifactsData.SelectMany(data => data.UsedArtifactsForCraft)];

    /// <summary>
    /// Returns the ids of the pieces to use up, for the request. For a stack, this is the id of one of its pieces. It
    /// is repeated for each ingredient that uses the stack.
    /// </summary>
    public List<string> GetArtifactUIDs() => GetItemsForCraft().ConvertAll(item => item.Uid);

    public bool IsNeedConfirmAnyArtifact() =>
        !IsItemsForCraftFullyAccepted
        && GetItemsForCraft().Exists(item => item.IsConfirmRequired || item.IsRarityGreaterWhenRequired);

    public void SetConsumptionMode()
    {
        IsItemsForCraftInProcess = true;
        ItemsForConfirm = GetItemsForCraft();
    }

    public void CancelConsumptionMode() => IsItemsForCraftInProcess = false;

    public void AcceptCurrentItemForCraft()
    {
        _acceptedItemForCraft++;
        if (!IsLastItemForCraft)
            CurrentItemForCraftIndex++;
    }

    public void AcceptAllItmes() => _acceptedItemForCraft = ItemsForConfirm.Count;

    /// <summary>
    /// Stores the pieces that would be used up for an ingredient. The player must confirm a piece whose rarity is
    /// higher than usual for this recipe, unless its level is too low to be useful.
    /// </summary>
    void AddUsedPieces(ItemBase price)
    {
        if (price is not ItemArtifact gear)
            return;

        var requiredRarity = gear.ItemRarity;
        var craftedRarity = craftStorage.GetRecipeByResult(gear)?.ItemRarity ?? Rarity.None;
        var usualRarity = craftedRarity > requiredRarity ? craftedRarity : requiredRarity;
        var pieces = artifactsStorage.GetArtifactsForCraft(gear);
        foreach (var piece in pieces)
            piece.IsRarityGreaterWhenRequired =
                piece.ItemRarity > usualRarity && piece.GetEffectiveLevel() >= craftStorage.ArtifactMaxLevel;

        _usedArtifactsData.Add(new() { PriceItem = gear, UsedArtifactsForCraft = pieces });
    }
}
