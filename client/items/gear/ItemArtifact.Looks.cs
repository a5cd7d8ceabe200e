/*
 * Resolves the appearance ids in the piece's first record into configs, and answers from them
 * which model, colours, pattern and icons to use. UpdateCustomizationData rebuilds the shared
 * state (UsedSkins, _aplyedDyes and _transmogData) and drops the cached slot items, so it has to
 * run after the record changes. The pattern is not cached but read from the record on demand. Most
 * getters prefer the transmog and fall back to the piece's own config, while the "original" ones
 * skip the transmog. The TryGet...Modifications methods turn the result into override data for a
 * model.
 */
namespace Korvo.Game.DTO;

using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Game.Skins;
using Korvo.Protocol;
using Korvo.Settings.Content;
using Korvo.Settings.Models;

// The changed appearance of the piece: its skins, dyes and pattern, and the transmog, which gives it the appearance of
// another piece.
public partial class ItemArtifact
{
    /// <summary>
    /// Keeps the order of the record. An entry exists only if both of its configs were found, so
    /// readers use them without null checks.
    /// </summary>
    readonly List<ApplyedDyeData> _aplyedDyes = [];
    /// <summary>
    /// Null also when the record names a transmog whose configs are missing. Its parts are set
    /// together, so one null check covers them.
    /// </summary>
    ApplyedTransmogData _transmogData;

    // Created on first use, because the player never opens most pieces on the customization screen.
    List<CustomizationSlotItem> _customizationItems;
    /// <summary>
    /// Stays null without a transmog, so the property then calls the factory method again on each
    /// read.
    /// </summary>
    CustomizationSlotItem _transmogCustomizationItem;

    /// <summary>The skins that are applied to the piece, by slot.</summary>
    public OrderedDictionary<string, ItemSkin> UsedSkins { get; } = [];

    /// <summary>The skins that the player gets back when the piece is used up.</summary>
    public List<ItemSkin> ReturnedItems => [.. UsedSkins.Values];
    /// <summary>
    /// Counts the skins that were resolved. It can be false while IsHaveVisualCustomization, which
    /// reads the record, is true.
    /// </summary>
    public bool IsHaveSkins => UsedSkins.Count > 0;

    [Unused]
    public bool IsHaveVisualItemsToDestroy => _aplyedDyes.Count > 0;
    public override bool IsHaveVisualCustomization => IsItemsContainVisualCustomization(GetCustomizationData());

    [Unused]
    public List<CustomizationSlotItem> CustomizationItems => _customizationItems ??= CreateCustomizationItems();

    [Unused]
    public CustomizationSlotItem TransmogCustomizationSlotItem =>
        _transmogCustomizationItem ??= GetTransmogCustomizationSlots();

    /// <summary>
    /// The current visual config. If a transmog is applied, this is the config of the piece that it copies.
    /// </summary>
    ArtifactConfig CurrentVisualConfig => _transmogData?.ClientArtifactConfig ?? _visualConfig;

    /// <summary>
    /// Masks the kinds with Looks, so a single matching flag is enough.
    /// </summary>
    public static bool IsItemsContainVisualCustomization(CustomizationData looks) =>
        (InventoryRules.GetCustomizationKinds(looks) & CustomizationKinds.Looks) != 0;

    /// <summary>
    /// Null if there is no first record or it has no customization. The rune and enchantment
    /// getters also read through this method.
    /// </summary>
    public CustomizationData GetCustomizationData() => First?.Customization;

    /// <summary>
    /// Searches all records, whereas IsHaveVisualCustomization looks at the first one.
    /// </summary>
    [Unused]
    public List<InventoryItemDto> GetSkinnedItems() =>
        _serverData.FindAll(record => IsItemsContainVisualCustomization(record.Customization));

    [Unused]
    public bool IsCustomizationSlotBusy(string slotId) => UsedSkins.ContainsKey(slotId);

    /// <summary>
    /// Keeps the current slot if the piece has it, else takes the first. With slots "a" and "b",
    /// "c" gives "a"; a piece without slots gives "".
    /// </summary>
    [Unused]
    public string GetSelectedCustomizeSlot(string current) =>
        Config.SkinSlots.Contains(current) ? current : Config.SkinSlots.FirstOrDefault("");

    public string GetVisualId() => _transmogData?.ClientArtifactConfig.Id ?? Config.VisualId;

    public bool IsVusualIdEqualsToTarget(string target) =>
        (_transmogData?.ServerConfig.VisualId ?? Config.VisualId) == target;

    /// <summary>
    /// Takes the flag from the copied piece, so that colour and rarity lookups match the look that
    /// is shown.
    /// </summary>
    public bool GetIsPvP() => (_transmogData?.ItemArtifactConfig ?? Config).IsPvp;

    /// <summary>
    /// False if no unit is set, so the overloads without a parameter then ask for the part data
    /// that is not for a woman.
    /// </summary>
    public bool IsArtifactForWoman() => _playerUnit?.IsWoman ?? false;

    public string GetPartModelName() => GetPartModelName(IsArtifactForWoman());

    public string GetPartModelName(bool isWoman) => CurrentVisualConfig?.GetPartData(isWoman)?.ModelName;

    public string GetOriginalPartModelName() => GetOriginalPartModelName(IsArtifactForWoman());

    public string GetOriginalPartModelName(bool isWoman) => _visualConfig?.GetPartData(isWoman)?.ModelName;

    /// <summary>
    /// Returns the piece's own config even under a transmog, unlike CurrentVisualConfig.
    /// </summary>
    public ArtifactConfig GetVisualArtifactConfig() => _visualConfig;

    public string GetApplyedTransmogId() => _transmogData?.TransmogTemplateId ?? "";

    [Unused]
    public string GetTransmogIcon() => $"{_transmogData?.ClientArtifactConfig.Icon}";

    /// <summary>
    /// Returns the id as the record has it, without checking that a config exists for it.
    /// </summary>
    public string GetApplyedPattern() => GetCustomizationData()?.PatternId ?? "";

    public bool IsHavePatternCustomization() => GetApplyedPattern() != "";

    public string GetDefaultDyeId() => _visualConfig?.DefaultDye;

    /// <summary>
    /// Layer and template must both match: the same dye on another layer does not count.
    /// </summary>
    public bool IsTargetDyeApplyed(string dyeTemplateId, int layer) =>
        _aplyedDyes.Exists(dye => dye.DyeDto.LayerIndex == layer && dye.DyeDto.DyeTemplate == dyeTemplateId);

    /// <summary>
    /// The first dye of the layer wins. The result is "" if the layer has none or its dye was
    /// dropped for a missing config.
    /// </summary>
    public string GetDyeTemplateId(int layer) =>
        _aplyedDyes.Find(dye => dye.DyeDto.LayerIndex == layer)?.DyeDto.DyeTemplate ?? "";

    public bool TryGetDyeTemplateId(int layer, out string dyeTemplate)
    {
        dyeTemplate = GetDyeTemplateId(layer);
        return dyeTemplate != "";
    }

    /// <summary>Reads the customizations from the record again. Ignores those that are missing in the config.</summary>
    /// <param name="skins">All skins that are applied to any of the player's pieces.</param>
    public void UpdateCustomizationData(List<ItemSkin> skins)
    {
        // Everything is reset before the early return, so that a piece whose last customization
        // was removed also loses its old look.
        UsedSkins.Clear();
        _aplyedDyes.Clear();
        _transmogData = null;
        _customizationItems = null;
        _transmogCustomizationItem = null;
        if (!IsHaveVisualCustomization)
            return;
        // These steps read members of the customization data without a null check, so they must
        // stay behind the check above.
        UpdateSkinData(skins);
        UpdateDyeData();
        UpdateTransmogData();
    }

    [Unused]
    public List<CustomizationSlotItem> CreateCustomizationItems() =>
        ArtifactType == ArtifactType.Wpn_Shield
            ? [.. GetSkinCustomizationSlots(), GetColorCustomizationSlot(), GetPatternCustomizationSlot()]
            : [.. GetSkinCustomizationSlots(), GetColorCustomizationSlot()];

    /// <summary>
    /// Gives one item per slot of the config, in that order. An unused slot stays in the list with
    /// a null content icon.
    /// </summary>
    [Unused]
    public List<CustomizationSlotItem> GetSkinCustomizationSlots() =>
        Config.SkinSlots.ConvertAll(slot => new CustomizationSlotItem
        {
            SlotIcon = _context.Looks.SkinSlotsConfig.TryGetSkinSlot(slot, out var look) ? $"{look.Icon}" : null,
            ContentIcon = UsedSkins.GetValueOrDefault(slot)?.ItemIcon,
        });

    /// <summary>
    /// The first dye alone supplies the icon, so a second one does not show. Without dyes the list
    /// pattern fails and the icon is null.
    /// </summary>
    [Unused]
    public ColorCustomizationSlotItem GetColorCustomizationSlot() =>
        new()
        {
            SlotIcon = "customization_slot_color",
            ContentIcon = _aplyedDyes is [{ DyeClientConfig: { DyeIcon: not null } dye }, ..]
                ? dye.DyeIconSpecial?.ToString()
                : null,
        };

    [Unused]
    public PatternCustomizationSlotItem GetPatternCustomizationSlot() =>
        new()
        {
            SlotIcon = "customization_slot_shield_decor",
            ContentIcon =
                IsHavePatternCustomization()
                && _context.Looks.ShieldPatternsConfig.TryGetPattern(GetApplyedPattern(), out var look)
                    ? $"{look.Icon}"
                    : null,
        };

    /// <summary>Returns a slot with the icon of the original appearance; null if no transmog is applied.</summary>
    [Unused]
    public CustomizationSlotItem GetTransmogCustomizationSlots() =>
        _transmogData == null
            ? null
            : new() { SlotIcon = "customization_slot_form", ContentIcon = $"{_visualConfig?.Icon}" };

    /// <summary>
    /// The colours are looked up for the look that is shown, transmog included. LayerIndex is the
    /// position of a colour within its dye's colours: three colours give 0, 1 and 2, and the next
    /// dye starts at 0 again. If nothing matches, the list is empty, not null.
    /// </summary>
    public bool TryGetColorModifications(out List<ColorOverrideData> overrides, bool isWoman)
    {
        overrides = [];
        foreach (var dye in _aplyedDyes)
            if (dye.DyeClientConfig.TryGetColors(ArtifactType, GetIsPvP(), GetVisualId(), out var colors, out _))
                overrides.AddRange(
                    colors.Select(
                        (color, layer) =>
                            new ColorOverrideData
                            {
                                ModelName = GetPartModelName(isWoman),
                                LayerColor = color,
                                LayerIndex = layer,
                            }
                    )
                );
        return overrides.Count > 0;
    }

    /// <summary>Finds the colour mask for the original appearance, even if a transmog is applied.</summary>
    [Unused]
    public bool TryGetColorMaskModifications(out ContentReference mask)
    {
        foreach (var dye in _aplyedDyes)
            if (dye.DyeClientConfig.TryGetColors(Config.Type, Config.IsPvp, Config.VisualId, out _, out mask))
                return true;
        // Clears what a failed lookup may have left, and sets the result when there are no dyes.
        mask = null;
        return false;
    }

    public bool TryGetPatternModifications(out PatternOverrideData data, bool isWoman)
    {
        // Uses the model that is shown, so under a transmog the pattern goes on the copied piece's
        // model.
        data = IsHavePatternCustomization()
            ? new() { ModelName = GetPartModelName(isWoman), PatternId = GetApplyedPattern() }
            : null;
        return data != null;
    }

    /// <summary>
    /// Succeeds only under a transmog, and then describes the swap from the original part to the
    /// copied one. The rarity effect is looked up by the copied look, but with this piece's own
    /// rarity and level.
    /// </summary>
    public bool TryGetPartModifications(out PartOverrideData data, bool isWoman)
    {
        data = null;
        if (_transmogData == null)
            return false;

        // The set is null if the piece has no rarity effect.
        _context.Looks.RaritiesConfig.TryGetRarity(
            GetVisualId(),
            ArtifactType,
            ItemRarity,
            GetIsPvP(),
            ItemLevel,
            out var raritySet
        );
        data = PartOverrideData.CreateReplacement(
            _visualConfig,
            CurrentVisualConfig,
            isWoman,
            new() { Rarity = ItemRarity, RaritySetData = raritySet }
        );
        return data != null;
    }

    void UpdateSkinData(List<ItemSkin> skins)
    {
        // A skin that cannot be resolved is logged and skipped, and the others still apply. The
        // indexer lets a later skin replace an earlier one in the same slot, where Add would
        // throw.
        foreach (var used in GetCustomizationData().Skins ?? [])
        {
            var skin = skins.Find(skin => skin.Uid == used.SkinUid);
            if (skin == null)
                LogError($"Can't find used skin {used.SkinUid} in item {ItemId} {Uid}");
            else if (skin.GetUsedSkinSlot(Config.SkinSlots, out string slot))
                UsedSkins[slot] = skin;
            else
                LogError(
                    $"Can't skin slot for skin uid: {used.SkinUid} in artifact config id: {ItemId} server id: {Uid}"
                );
        }
    }

    void UpdateDyeData()
    {
        // A dye that lacks either config is left out without a log entry.
        foreach (var dye in GetCustomizationData().Dyes ?? [])
            if (
                _context.Config.TryGetDyeTemplate(dye.DyeTemplate, out var template)
                && _context.Looks.DyesConfig.TryGetDye(template.Id, out var look)
            )
                _aplyedDyes.Add(new(dye, look, template));
    }

    void UpdateTransmogData()
    {
        string id = GetCustomizationData().TransmogTemplate;
        // All lookups must succeed, or _transmogData keeps the null from the reset and the piece
        // shows its own look. Several pieces may share a visual id; the first one found supplies
        // the PvP flag.
        if (
            !string.IsNullOrEmpty(id)
            && _context.Config.TransmogTemplates.Find(template => template.Id == id) is { } transmog
            && _context.Looks.ArtifactsConfig.GetArtifact(transmog.VisualId) is { } look
            && _context.Config.FindFirstArtifactWithVisualId(transmog.VisualId) is { } item
        )
            _transmogData = new(id, transmog, look, item);
    }
}

/// <summary>A dye that is applied to a piece, with its configs.</summary>
public sealed record ApplyedDyeData(DyeDto DyeDto, DyeConfig DyeClientConfig, DyeTemplateDto DyeServerConfig);

/// <summary>The transmog that is applied to a piece, with the configs of the piece that it copies.</summary>
public sealed record ApplyedTransmogData(
    string TransmogTemplateId,
    TransmogTemplateDto ServerConfig,
    ArtifactConfig ClientArtifactConfig,
    ItemArtifactDTO ItemArtifactConfig
);
