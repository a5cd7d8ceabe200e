/*
 * Holds UI settings in public fields and answers lookups on them by rarity, faction, league tier,
 * item type, artifact slot or id. Each lookup searches a list from the start, so the first
 * matching entry wins and a later duplicate is never seen. The asset, colour and text getters
 * build on such a search: they find the entry, then pick one of its fields by an enum value. A
 * missing entry does not throw; the fallback depends on the method and may be white, null, an
 * empty string, a zero offset or the first entry. The methods only read the fields, so they keep
 * no cache that could go stale.
 */
namespace Korvo.Settings;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Settings.Content;

/// <summary>The colours, backgrounds and other settings that all screens share.</summary>
public sealed class UISettings
{
    /// <summary>Selects one of a rarity's colours.</summary>
    public enum BorderTypes
    {
        /// <summary>
        /// Has no arm of its own in GetRarityColor, where the default arm answers it with
        /// RarityColor.
        /// </summary>
        Item = 0,
        Character = 1,
        ProfileTopBackground = 2,
        Wings = 3,
        RarityUpPattern = 4,
    }

    /// <summary>
    /// Selects the second overload of GetRarityColor, so the enum type at the call decides which
    /// set of colours is searched.
    /// </summary>
    public enum ColorTextTypes
    {
        RarityUp = 0,
        ArtifactRarity = 1,
    }

    /// <summary>
    /// Selects which of a rarity's localization keys GetRarityLocalizeKey returns.
    /// </summary>
    public enum RarityLocalizationTypes
    {
        Default = 0,
        CraftOffer = 1,
        BarrackUnits = 2,
    }

    /// <summary>
    /// Selects one of a faction's technology backgrounds in GetAsset. Active and inactive each
    /// exist with and without a border, while the root has a single background for both states.
    /// </summary>
    public enum FactionAssetTypes
    {
        TechnologyItemBackgroundActive = 0,
        TechnologyItemBackgroundInactive = 1,
        TechnologyItemBackgroundActive_no_border = 2,
        TechnologyItemBackgroundInactive_no_border = 3,
        TechnologyItemBackgroundRoot = 4,
    }

    /// <summary>Selects one of a rarity's backgrounds. The number 16 is not used.</summary>
    public enum BackgroundTypes
    {
        Item = 0,
        CraftSlot = 1,
        Recipe = 2,
        ItemBig = 3,
        CharacterBorder = 4,
        ClassBackground = 5,
        ProfileTopBackground = 6,
        RecipeCount = 7,
        Flag = 8,
        ItemCountBackground = 9,
        ItemMedium = 10,
        RuneBackSmall = 11,
        RuneBackMedium = 12,
        Title = 13,
        CharacterRoleBackground = 14,
        ItemSmall = 15,
        SpellBackgroundBig = 17,
        SpellBackgroundSmall = 18,
        SpellBorder = 19,
        SpellCounter = 20,
        ItemTiny = 21,
        BattleCardBackground = 22,
        CraftRarityUpBackground = 23,
        IntermediateCraftBackground = 24,
        EnchantBackSmall = 25,
        EnchantBackMedium = 26,
    }

    public BattleBossHPSettings BattleBossHpSettings = new();
    public BattleDamageSettings PlayerDamageSetting = new();
    public BattleDamageSettings EnemyDamageSetting = new();
    public BattleBuffSettings PlayerBuffSetting = new();
    public BattleBuffSettings EnemyBuffSetting = new();
    /// <summary>
    /// Searched by ArtifactSlotType in GetSlotData. A slot without an entry gets a zero offset from
    /// GetArtifactSlotOffset.
    /// </summary>
    public List<ArtifactSlotOffset> ArtifactSlotOffsets = [];
    /// <summary>
    /// Needs one entry per rarity, matched by TargetRarity. In an expression this name means the
    /// list, in a type position the class of its elements; the other lists named after their
    /// element type work the same way.
    /// </summary>
    public List<RaritySettings> RaritySettings = [];
    public List<FactionSettings> FactionSettings = [];
    public List<PvPLeagueTierSettings> PvPLeagueTierSettings = [];
    public List<IULocalizationSettings> IULocalizationSettings = [];
    public List<PremiumUISettings> PremiumUISettings = [];
    public GearScoreSortingSettings GearScoreSettings = new();
    public int MaxSpellSlotCount;
    public List<AbilitySourceData> AbilitySource = [];
    /// <summary>
    /// The order matters: GetItemRequestSettings falls back to the first entry for an unknown id,
    /// so the general settings belong at the top.
    /// </summary>
    public List<ItemRequestUISettings> ItemRequestUISettings = [];
    public List<ArtifactTypeSettings> ArtifactTypeSettings = [];

    // ---- rarities ----

    public RaritySettings GetRaritySettings(Rarity rarity) => RaritySettings.Find(x => x.TargetRarity == rarity);

    /// <summary>Returns one of a rarity's colours, or white if the rarity has no settings.</summary>
    public Color GetRarityColor(Rarity rarity, BorderTypes borderType)
    {
        if (GetRaritySettings(rarity) is not { } found)
            return Color.White;
        // Item and any number without an arm end in the default arm. For example,
        // BorderTypes.Wings gives WingsColor, but BorderTypes.Item gives RarityColor.
        return borderType switch
        {
            BorderTypes.Character => found.CharacterBorderColors,
            BorderTypes.ProfileTopBackground => found.ProfileTopColor,
            BorderTypes.Wings => found.WingsColor,
            BorderTypes.RarityUpPattern => found.RarityUpPatternColor,
            _ => found.RarityColor,
        };
    }

    /// <summary>
    /// Returns a text colour of the rarity. White stands both for a rarity without settings and for
    /// an unknown text type, so a caller can't tell these cases apart.
    /// </summary>
    public Color GetRarityColor(Rarity rarity, ColorTextTypes textType)
    {
        if (GetRaritySettings(rarity) is not { } found)
            return Color.White;
        // Unlike the overload for borders, the default arm does not fall back to RarityColor, but
        // to white.
        return textType switch
        {
            ColorTextTypes.ArtifactRarity => found.ArtifactRarityColor,
            ColorTextTypes.RarityUp => found.RarityUpColor,
            _ => Color.White,
        };
    }

    /// <summary>
    /// Becomes white only when the rarity has no entry, because the null from the search passes
    /// through to the right side of the operator.
    /// </summary>
    [Unused]
    public Color GetRarityBackgroundColor(Rarity rarity) =>
        GetRaritySettings(rarity)?.RarityBackgroundColor ?? Color.White;

    /// <summary>
    /// Returns a localization key, not translated text. The result is null if the rarity has no
    /// settings but empty if the type has no arm, so callers must expect both.
    /// </summary>
    public string GetRarityLocalizeKey(Rarity rarity, RarityLocalizationTypes localizationType)
    {
        if (GetRaritySettings(rarity) is not { } found)
            return null;
        return localizationType switch
        {
            RarityLocalizationTypes.Default => found.RarityLocalization,
            RarityLocalizationTypes.CraftOffer => found.RarityCraftofferLocalization,
            RarityLocalizationTypes.BarrackUnits => found.RarityBarracksUnitLocalization,
            _ => "",
        };
    }

    /// <summary>
    /// Unlike GetRarityLocalizeKey, this returns text that is already translated. Without settings
    /// the call to Translate is skipped and the result is empty, never null for that reason.
    /// </summary>
    public string GetNotificationRarityText(Rarity rarity) =>
        GetRaritySettings(rarity)?.RarityNotification.Translate() ?? "";

    /// <summary>
    /// Null if the rarity has no settings.
    /// </summary>
    public ContentReference GetFlagModel(Rarity rarity) => GetRaritySettings(rarity)?.FlagModel;

    /// <summary>
    /// Finds the rarity's entry first and then picks the background by type. Null means that the
    /// rarity has no settings, that no arm handles the type, or that the field itself is null.
    /// </summary>
    public ContentReference GetBackgroundAsset(BackgroundTypes backgroundType, Rarity rarity)
    {
        if (GetRaritySettings(rarity) is not { } found)
            return null;
        // A new background type needs its enum value, a field in RaritySettings and an arm here;
        // without the arm it compiles but gives null.
        return backgroundType switch
        {
            BackgroundTypes.Item => found.ItemBackground,
            BackgroundTypes.CraftSlot => found.CraftSlotBackground,
            BackgroundTypes.Recipe => found.RecipeBackground,
            BackgroundTypes.ItemBig => found.ItemBigBackground,
            BackgroundTypes.CharacterBorder => found.CharacterBorder,
            BackgroundTypes.ProfileTopBackground => found.ProfileTopBackground,
            BackgroundTypes.RecipeCount => found.RecipeCountBackground,
            BackgroundTypes.Flag => found.Flag,
            BackgroundTypes.ItemCountBackground => found.ItemCountBackground,
            BackgroundTypes.ItemMedium => found.ItemMediumBackground,
            BackgroundTypes.RuneBackSmall => found.RuneSmallBackground,
            BackgroundTypes.RuneBackMedium => found.RuneMediumBackground,
            BackgroundTypes.Title => found.TitleBackground,
            BackgroundTypes.CharacterRoleBackground => found.CharacterRoleBackground,
            BackgroundTypes.ItemSmall => found.ItemSmallBackground,
            BackgroundTypes.SpellBackgroundBig => found.SpellBackgroundBig,
            BackgroundTypes.SpellBackgroundSmall => found.SpellBackgroundSmall,
            BackgroundTypes.SpellBorder => found.SpellBorder,
            BackgroundTypes.SpellCounter => found.SpellCounter,
            BackgroundTypes.ItemTiny => found.ItemTinyBackground,
            BackgroundTypes.BattleCardBackground => found.BattleCardBackground,
            BackgroundTypes.CraftRarityUpBackground => found.CarftRarityUpBackground,
            BackgroundTypes.IntermediateCraftBackground => found.IntermediateCraftBackground,
            BackgroundTypes.EnchantBackSmall => found.EnchantSmallBackground,
            BackgroundTypes.EnchantBackMedium => found.EnchantMediumBackground,
            _ => null,
        };
    }

    // ---- other settings ----

    public FactionSettings GetFactionSettings(FactionType faction) =>
        FactionSettings.Find(x => x.TargetFaction == faction);

    /// <summary>
    /// Works like GetBackgroundAsset, but searches by faction. Returns null if the faction has no
    /// settings or the type has no arm.
    /// </summary>
    public ContentReference GetAsset(FactionAssetTypes assetType, FactionType faction)
    {
        if (GetFactionSettings(faction) is not { } found)
            return null;
        return assetType switch
        {
            FactionAssetTypes.TechnologyItemBackgroundActive => found.TechItemBackgroundActive,
            FactionAssetTypes.TechnologyItemBackgroundInactive => found.TechItemBackgroundInactive,
            FactionAssetTypes.TechnologyItemBackgroundActive_no_border => found.TechItemBackgroundNoBorderActive,
            FactionAssetTypes.TechnologyItemBackgroundInactive_no_border => found.TechItemBackgroundNoBorderInactive,
            FactionAssetTypes.TechnologyItemBackgroundRoot => found.TechItemBackgroundRoot,
            _ => null,
        };
    }

    /// <summary>
    /// Compares the ids exactly, including upper and lower case. Returns null if no tier matches,
    /// so callers must check.
    /// </summary>
    public PvPLeagueTierSettings GetLeagueConfig(string tierId) => PvPLeagueTierSettings.Find(x => x.TierId == tierId);

    /// <summary>
    /// White if no entry has this premium type.
    /// </summary>
    public Color GetPremiumColor(ItemType premiumType) =>
        PremiumUISettings.Find(x => x.PremiumType == premiumType)?.UIColor ?? Color.White;

    /// <summary>
    /// A missing entry and an entry with a zero offset give the same result. Use GetSlotData to
    /// tell them apart.
    /// </summary>
    [Unused]
    public System.Numerics.Vector2 GetArtifactSlotOffset(ArtifactSlot slot) => GetSlotData(slot)?.Offset ?? default;

    [Unused]
    public ArtifactSlotOffset GetSlotData(ArtifactSlot slot) =>
        ArtifactSlotOffsets.Find(x => x.ArtifactSlotType == slot);

    /// <summary>The key of the text that says which gear a perk comes from; empty if there is none.</summary>
    public string GetPerkSourceName(ArtifactSlot slot) =>
        AbilitySource.Find(x => x.Slot == slot)?.LocalizationKey ?? "";

    /// <summary>Returns the settings with this id, or the first ones if there are none.</summary>
    public ItemRequestUISettings GetItemRequestSettings(string id) =>
        ItemRequestUISettings.Find(x => x.Id == id) ?? ItemRequestUISettings.FirstOrDefault();

    /// <summary>
    /// Returns false and sets the out value to null if no entry matches, so read the settings only
    /// after true.
    /// </summary>
    public bool TryGetAtrifactTypeSettings(ArtifactType artifactType, out ArtifactTypeSettings settings)
    {
        settings = ArtifactTypeSettings.Find(x => x.ItemType == artifactType);
        return settings != null;
    }
}
