namespace Korvo.Game.Player;

using Korvo.Game.DTO;
using Korvo.UI;

/// <summary>
/// A gear slot of a unit. Contains the item that the unit wears, and one that is shown instead for a while (in
/// names: new, temp or second hand).
/// </summary>
public sealed class ArtifactSlotData(ArtifactSlot slot) : INotificationBadge
{
    ItemArtifact _originalArtifact;

    /// <summary>The item that is shown instead. Null to show an empty slot.</summary>
    ItemArtifact _newArtifact;
    bool _isTempArtifactUsed;
    int _tutorialLockCount;
    INotificationBadge _parentBagde;

    public ArtifactSlot Slot => slot;
    public bool IsAvailable = true;

    /// <summary>
    /// Whether the player has selected another item than the one that the unit wears here. Set by the hero's screen.
    /// </summary>
    public bool IsOtherArtifactUsed;

    /// <summary>
    /// Whether a tutorial has locked the slot. Locks are counted, so set false exactly as often as true.
    /// </summary>
    public bool IsTutorialLock
    {
        get => _tutorialLockCount > 0;
        set => _tutorialLockCount += value ? 1 : -1;
    }

    public ItemArtifact Artifact => _isTempArtifactUsed ? _newArtifact : _originalArtifact;
    public ItemArtifact OriginalArtifact => _originalArtifact;

    /// <summary>
    /// Whether the slot shows an item that does not belong here: a previewed item, or the two-handed weapon from the
    /// other hand.
    /// </summary>
    public bool IsSecondHand => _isTempArtifactUsed;
    public string SlotName => slot.ToString();
    public string IconName => "icon_slot_" + SlotName.ToLowerInvariant();
    public bool ShowSlotIcon => IsAvailable && Artifact == null;
    public bool IsWeapon => Artifact?.IsWeapon ?? false;

    [Unused]
    public bool IsHaveCustomization => _originalArtifact?.IsHaveVisualCustomization ?? false;
    public bool ShowCustomizeButton => _originalArtifact?.IsCanHaveCustomization ?? false;
    public bool IsCustomizeButtonInteractable => ShowCustomizeButton && !IsOtherArtifactUsed;

    [Unused]
    public INotificationBadge BadgeInterface => this;

    public List<string> GetId() => [SlotName];

    public INotificationBadge GetParent() => _parentBagde;

    public void SetParent(INotificationBadge parent) => _parentBagde = parent;

    public void SetOriginalArtifact(ItemArtifact itemArtifact)
    {
        ResetTempArtifact();
        _originalArtifact = itemArtifact;
    }

    public void SetTempArtifact(ItemArtifact itemArtifact)
    {
        _newArtifact = itemArtifact;
        _isTempArtifactUsed = true;
    }

    public void ResetTempArtifact()
    {
        _newArtifact = null;
        _isTempArtifactUsed = false;
    }
}
