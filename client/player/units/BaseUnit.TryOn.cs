namespace Korvo.Game.Player;

using Korvo.Game.DTO;
using Korvo.Protocol;

// Previews (in names: temp or try-on) of characteristics and of perks on a unit, and the comparison of an item with the
// one that the unit wears.
public abstract partial class BaseUnit
{
    [Unused]
    bool _isTempPerksUsed;

    protected DynamicConfig _cfg;
    protected CharacteristicsContainer _characteristicsContainer;
    protected CharacteristicsContainer _tryOnCharacteristicsContainer;
    protected bool _isTempCharacteristicsUsed;
    protected List<PerkDto> _tryOnPerks = [];

    // ---- items ----

    /// <summary>
    /// Whether the unit already wears such an item, so that a preview would show no difference. An item with a changed
    /// appearance always counts as different. For all others, IsSameItemBySkin compares the items themselves.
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
    /// Compares an item with the one in its slot. The "extra" is a rune, an appearance or an enchantment. If both items
    /// have one, only compares the extras.
    /// </summary>
    bool IsSameAsWorn(
        ItemArtifact item,
        Predicate<ItemArtifact> hasExtra,
        Func<ItemArtifact, ItemArtifact, bool> areExtrasEqual
    )
    {
        if (item == null || ItemBySlot(item.Config.Slot) is not { } worn || hasExtra(item) != hasExtra(worn))
            return false;
        return hasExtra(item) ? areExtrasEqual(item, worn) : item.Config.ID == worn.Config.ID;
    }

    // ---- characteristics ----

    public CharacteristicsContainer CharacteristicsContainer =>
        _isTempCharacteristicsUsed ? _tryOnCharacteristicsContainer : _characteristicsContainer;

    /// <summary>
    /// The current characteristics, compared with those after the next upgrade. Only set while the popup for the
    /// upgrade is open.
    /// </summary>
    public CharacteristicsContainer NextLevelCharacteristicsContainer;

    public virtual void UpdateCharacteristic() { }

    /// <summary>Starts the preview. Each kind of unit creates its characteristics from the values.</summary>
    public virtual void SetTempCharacteristics(List<CharacteristicModel> tryOnCalculateParameters) =>
        _isTempCharacteristicsUsed = true;

    public void ResetTempCharacteristics() => _isTempCharacteristicsUsed = false;

    /// <summary>Removes the comparison from the preview, but does not end the preview.</summary>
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
