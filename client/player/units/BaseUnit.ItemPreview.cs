namespace Korvo.Game.Player;

using Korvo.Game.DTO;
using Korvo.Protocol;

// The preview of an item on a unit. Only AddTempArtifact starts it, which is unused: heroes get their previews from the
// server. So the methods that end the preview change nothing.
public abstract partial class BaseUnit
{
    /// <summary>The unit's own items in the slots that the preview has changed.</summary>
    readonly Dictionary<ArtifactSlot, ItemArtifact> _originalItems = [];
    ItemArtifact _newItem;

    [Unused]
    public string ChangedSlot => (_newItem?.Config.Slot ?? ArtifactSlot.Unknown).ToString();

    /// <summary>Previews an item on the unit, unless the unit already wears the same item.</summary>
    [Unused]
    public void AddTempArtifact(ItemArtifact newArtifact)
    {
        RestoreArtifacts();
        if (IsSameItem(newArtifact) || !ArtifactSlots.TryGetValue(newArtifact.Config.Slot, out var slot))
            return;
        _newItem = newArtifact;
        StashArtifacts(slot.Slot, newArtifact.Config.Type);
        slot.SetTempArtifact(newArtifact);
    }

    /// <summary>Ends the preview.</summary>
    public void RemoveTempArtifact()
    {
        RestoreArtifacts();
        ResetTempArtifact();
    }

    /// <summary>
    /// Ends the preview without resetting the slots. They still show the previewed item until their own items are set.
    /// </summary>
    public void ResetTempArtifact()
    {
        _originalItems.Clear();
        _newItem = null;
    }

    /// <summary>Ends the preview in all changed slots. They show the unit's own items again.</summary>
    public void RestoreArtifacts()
    {
        foreach (var slot in _originalItems.Keys)
            ArtifactSlots[slot].ResetTempArtifact();
        _originalItems.Clear();
    }

    /// <summary>
    /// Stores the items that are not shown during the preview: the one in the same slot, or those in both hands.
    /// </summary>
    [Unused]
    public void StashArtifacts(ArtifactSlot artifactSlot, ArtifactType newArtifactType)
    {
        if (!IsNeedStashBothWeapons(artifactSlot, newArtifactType))
        {
            _originalItems[artifactSlot] = ItemBySlot(artifactSlot);
            return;
        }

        // Only one hand gets the previewed item. The other one is shown empty.
        foreach (var hand in Hands)
        {
            _originalItems[hand] = ItemBySlot(hand);
            ArtifactSlots[hand].SetTempArtifact(null);
        }
    }

    [Unused]
    public bool IsNeedStashBothWeapons(ArtifactSlot artifactSlot, ArtifactType newArtifactType) =>
        IsTwoHandedWeapon(newArtifactType)
        || Hands.Contains(artifactSlot)
            && Hands.Any(hand => ItemBySlot(hand) is { } held && IsTwoHandedWeapon(held.Config.Type));

    [Unused]
    protected static ArtifactSlot[] Hands => [ArtifactSlot.MAIN_HAND, ArtifactSlot.OFF_HAND];
}
