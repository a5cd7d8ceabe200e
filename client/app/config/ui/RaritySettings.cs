namespace Korvo.Settings;

using Korvo.Engine;
using Korvo.Game.Player;

/// <summary>How everything of one rarity looks.</summary>
public sealed class RaritySettings
{
    public Rarity TargetRarity;
    public Color RarityColor = Color.White,
        RarityBackgroundColor = Color.White,
        ProfileTopColor = Color.White,
        CharacterBorderColors = Color.White;
    public Color WingsColor = Color.White,
        RarityUpPatternColor = Color.White,
        RarityUpColor = Color.White,
        ArtifactRarityColor = Color.White;
    public ContentReference ProfileTopBackground,
        ItemBackground,
        ItemSmallBackground,
        ItemMediumBackground,
        ItemBigBackground,
        ItemTinyBackground;
    public ContentReference CraftSlotBackground,
        RecipeBackground,
        RecipeCountBackground,
        CharacterBorder,
        CharacterRoleBackground,
        Flag,
        FlagModel;
    public ContentReference ItemCountBackground,
        RuneSmallBackground,
        RuneMediumBackground,
        EnchantSmallBackground,
        EnchantMediumBackground,
        TitleBackground;
    public ContentReference SpellBackgroundBig,
        SpellBackgroundSmall,
        SpellBorder,
        SpellCounter,
        BattleCardBackground,
        CarftRarityUpBackground,
        IntermediateCraftBackground;
    public Color MiniGameCursorRarityBackground = Color.White;
    public string RarityLocalization,
        RarityCraftofferLocalization,
        RarityBarracksUnitLocalization,
        RarityNotification;
}
