namespace Korvo.Game.Player;

using Korvo.Game.DTO;

/// <summary>One place where a unit can wear something: what it wears there, and what it shows there for the moment.</summary>
public sealed class ArtifactSlotData(ArtifactSlot slot)
{
    ItemArtifact _originalArtifact, _newArtifact;
    bool _isTempArtifactUsed;

    public ArtifactSlot Slot => slot;
    public bool IsAvailable = true;

    public ItemArtifact Artifact => _isTempArtifactUsed ? _newArtifact : _originalArtifact;
    public ItemArtifact OriginalArtifact => _originalArtifact;
    /// <summary>Shows what is not worn here: an item that is tried on, or the weapon that takes both hands.</summary>
    public bool IsSecondHand => _isTempArtifactUsed;
    public string SlotName => slot.ToString();
    public string IconName => "icon_slot_" + SlotName.ToLowerInvariant();
    public bool ShowSlotIcon => IsAvailable && Artifact == null;

    public void SetOriginalArtifact(ItemArtifact itemArtifact)
    {
        ResetTempArtifact();
        _originalArtifact = itemArtifact;
    }

    public void SetTempArtifact(ItemArtifact itemArtifact) => (_newArtifact, _isTempArtifactUsed) = (itemArtifact, true);
    public void ResetTempArtifact() => (_newArtifact, _isTempArtifactUsed) = (null, false);
}
