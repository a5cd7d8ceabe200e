namespace Korvo.Game.Player;

using Korvo.Game.DTO;
using Korvo.Protocol;

// Previews of an item, of characteristics and of perks on a unit. Each of these previews is started and ended
// separately.
public abstract partial class BaseUnit
{
    /// <summary>The unit's own items in the slots that the preview has changed.</summary>
    readonly Dictionary<ArtifactSlot, ItemArtifact> _originalItems = [];
    ItemArtifact _newItem;

    [Unused]
    bool _isTempPerksUsed;

    protected DynamicConfig _cfg;
    protected CharacteristicsContainer _characteristicsContainer;
    protected CharacteristicsContainer _tryOnCharacteristicsContainer;
    protected bool _isTempCharacteristicsUsed;
    protected List<PerkDto> _tryOnPerks = [];

    // ---- items ----

    // Only AddTempArtifact starts this preview, and it is unused: heroes get their previews from the server. So the
    // methods that end this preview change nothing.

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

    /// <summary>
    /// Whether the unit already wears such an item, so that a preview would show no difference. An item with a changed
    /// appearance always counts as different.
    /// </summary>
    public bool IsSameItem(ItemArtifact item) =>
        IsSameItemByRune(item) && IsSameItemBySkin(item) && IsSameItemByEnchant(item);

    public bool IsSameItemByRune(ItemArtifact item) =>
        IsSameAsWorn(item, x => x.IsHaveRune, (a, b) => a.RuneEffectId == b.RuneEffectId);

    public bool IsSameItemBySkin(ItemArtifact item) =>
        IsSameAsWorn(item, x => x.IsHaveVisualCustomization, (_, _) => false);

    public bool IsSameItemByEnchant(ItemArtifact item) =>
        IsSameAsWorn(item, x => x.IsHaveEnchant, (a, b) => a.EnchantId == b.EnchantId);

    /// <summary>
    /// Compares an item with the one in its slot. The "extra" is a rune, an appearance or an enchantment. If neither
    /// item has an extra, compares their templates. If both have one, only compares the extras. Otherwise, the items
    /// are different.
    /// </summary>
    bool IsSameAsWorn(
        ItemArtifact item,
        Predicate<ItemArtifact> hasExtra,
        Func<ItemArtifact, ItemArtifact, bool> areExtrasEqual
    ) =>
        item != null
        && ItemBySlot(item.Config.Slot) is { } worn
        && hasExtra(item) == hasExtra(worn)
        && (hasExtra(item) ? areExtrasEqual(item, worn) : item.Config.ID == worn.Config.ID);

    // ---- characteristics ----

    public CharacteristicsContainer CharacteristicsContainer =>
        _isTempCharacteristicsUsed ? _tryOnCharacteristicsContainer : _characteristicsContainer;

    /// <summary>
    /// The current characteristics, compared with those after the next upgrade. Screens must set and clear this.
    /// </summary>
    public CharacteristicsContainer NextLevelCharacteristicsContainer;

    public virtual void UpdateCharacteristic() { }

    public virtual void SetTempCharacteristics(List<CharacteristicModel> tryOnCalculateParameters) =>
        _isTempCharacteristicsUsed = true;

    public void ResetTempCharacteristics() => _isTempCharacteristicsUsed = false;

    public void ResetCompareContainer() => _tryOnCharacteristicsContainer?.ClearCompareValues();

    // ---- perks ----

    public virtual List<PerkDto> UnitPerks => _isTempPerksUsed ? _tryOnPerks : [];

    [Unused]
    public List<PerkDto> ActivePerks => UnitPerks;

    [Unused]
    public int PerksCount => UnitPerks?.Count ?? 0;

    /// <summary>
    /// Previews perks on the unit. Ignores unknown ids. Creates a new list, because the old one may belong to the
    /// server's record.
    /// </summary>
    [Unused]
    public void SetTempPerks(List<string> perksId)
    {
        _isTempPerksUsed = true;
        _tryOnPerks =
        [
            .. perksId.Select(id => _cfg?.UnitPerks.Find(perk => perk.Id == id)).Where(perk => perk != null),
        ];
    }

    [Unused]
    public void ResetTempPerks() => _isTempPerksUsed = false;
}
