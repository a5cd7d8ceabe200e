namespace Korvo.Game.Player;

using Korvo.Game.DTO;
using Korvo.Protocol;

// What screens show on a unit before the player commits: an item, characteristics, perks. Each is a switch of its own.
public abstract partial class BaseUnit
{
    readonly Dictionary<ArtifactSlot, ItemArtifact> _originalItems = [];
    ItemArtifact _newItem;

    [Unused]
    bool _isTempPerksUsed;

    protected DynamicConfig _cfg;
    protected CharacteristicsContainer _characteristicsContainer;
    protected CharacteristicsContainer _tryOnCharacteristicsContainer;
    protected bool _isTempCharacteristicsUsed;
    protected List<PerkDto> _tryOnPerks = [];

    // ---- an item ----

    [Unused]
    public string ChangedSlot => (_newItem?.Config.Slot ?? ArtifactSlot.Unknown).ToString();

    /// <summary>Shows the item on the unit, unless it is like the one that is worn there.</summary>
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

    public void RemoveTempArtifact()
    {
        RestoreArtifacts();
        ResetTempArtifact();
    }

    /// <summary>Forgets what was worn before the try. The slots go on showing the item that is tried on.</summary>
    public void ResetTempArtifact()
    {
        _originalItems.Clear();
        _newItem = null;
    }

    public void RestoreArtifacts()
    {
        foreach (var slot in _originalItems.Keys)
            ArtifactSlots[slot].ResetTempArtifact();
        _originalItems.Clear();
    }

    [Unused]
    public void StashArtifacts(ArtifactSlot artifactSlot, ArtifactType newArtifactType)
    {
        if (!IsNeedStashBothWeapons(artifactSlot, newArtifactType))
            _originalItems[artifactSlot] = ItemBySlot(artifactSlot);
        else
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

    public bool IsSameItem(ItemArtifact item) =>
        IsSameItemByRune(item) && IsSameItemBySkin(item) && IsSameItemByEnchant(item);

    public bool IsSameItemByRune(ItemArtifact item) =>
        IsLikeWorn(item, x => x.IsHaveRune, (a, b) => a.RuneEffectId == b.RuneEffectId);

    public bool IsSameItemBySkin(ItemArtifact item) =>
        IsLikeWorn(item, x => x.IsHaveVisualCustomization, (_, _) => false);

    public bool IsSameItemByEnchant(ItemArtifact item) =>
        IsLikeWorn(item, x => x.IsHaveEnchant, (a, b) => a.EnchantId == b.EnchantId);

    /// <summary>
    /// Compares the item with the one that is worn in its slot: by their templates if neither has the extra, by the
    /// extra alone if both have it.
    /// </summary>
    bool IsLikeWorn(
        ItemArtifact item,
        Predicate<ItemArtifact> hasExtra,
        Func<ItemArtifact, ItemArtifact, bool> areExtrasAlike
    ) =>
        item != null
        && ItemBySlot(item.Config.Slot) is { } worn
        && hasExtra(item) == hasExtra(worn)
        && (hasExtra(item) ? areExtrasAlike(item, worn) : item.Config.ID == worn.Config.ID);

    // ---- characteristics ----

    public CharacteristicsContainer CharacteristicsContainer =>
        _isTempCharacteristicsUsed ? _tryOnCharacteristicsContainer : _characteristicsContainer;

    /// <summary>
    /// The present values with those of the next level or rarity; it is for screens to fill and to clear.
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
    /// Into a new list: the one before may be that of a server's record. Unknown ids are passed over.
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
