namespace Korvo.Game.Player;

using Korvo.Game.DTO;

// Which pieces the craft would use up that the player must be asked about, and how far he has agreed.
public sealed partial class CraftDetailedInfo
{
    int _acceptedItemForCraft;

    public List<ItemArtifact> ItemsForConfirm { get; } = [];
    public int CurrentItemForCraftIndex { get; private set; }

    /// <summary>The player is being asked, or has agreed; the craft goes on when the question closes.</summary>
    public bool IsItemsForCraftInProcess { get; private set; }
    public bool IsItemsForCraftFullyAccepted => _acceptedItemForCraft >= ItemsForConfirm.Count;

    public void SetConsumptionMode() => (IsItemsForCraftInProcess, _acceptedItemForCraft, CurrentItemForCraftIndex) = (true, 0, 0);

    public void CancelConsumptionMode() => IsItemsForCraftInProcess = false;

    public void AcceptCurrentItemForCraft()
    {
        _acceptedItemForCraft++;
        if (CurrentItemForCraftIndex < ItemsForConfirm.Count - 1) CurrentItemForCraftIndex++;
    }

    public void AcceptAllItmes() => _acceptedItemForCraft = ItemsForConfirm.Count;
}
