namespace Korvo.Game.Player;

using Korvo.Game.DTO;

// Which pieces the craft would use up, whether the player must be asked about them, and how far he has agreed.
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

    /// <summary>The player is being asked, or has agreed; the craft goes on when the question closes.</summary>
    public bool IsItemsForCraftInProcess { get; private set; }
    public bool IsItemsForCraftFullyAccepted =>
        IsItemsForCraftInProcess && _acceptedItemForCraft >= ItemsForConfirm.Count;

    public List<ItemArtifact> GetItemsForCraft() =>
        [.. _usedArtifactsData.SelectMany(data => data.UsedArtifactsForCraft)];

    /// <summary>
    /// The ids of what is used up, for the request. A stack is named by one of its pieces, once for each ingredient
    /// that takes from it.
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
    /// A piece is too good to go unasked if it is rarer than the player makes them every day, and not of a level that
    /// he has outgrown.
    /// </summary>
    void NoteUsage(ItemBase price)
    {
        if (price is not ItemArtifact gear)
            return;
        var usual =
            craftStorage.GetRecipeByResult(gear)?.ItemRarity is { } made && made > gear.ItemRarity
                ? made
                : gear.ItemRarity;
        var pieces = artifactsStorage.GetArtifactsForCraft(gear);
        foreach (var piece in pieces)
            piece.IsRarityGreaterWhenRequired =
                piece.ItemRarity > usual && piece.GetEffectiveLevel() >= craftStorage.ArtifactMaxLevel;
        _usedArtifactsData.Add(new() { PriceItem = gear, UsedArtifactsForCraft = pieces });
    }
}
