/*
 * Collects what the UI needs to show one rarity: colours, backgrounds in several sizes and text
 * fields. It has no logic, so the code that reads it must pick the object whose TargetRarity fits.
 */
namespace Korvo.Settings;

using Korvo.Engine;
using Korvo.Game.Player;

/// <summary>The colours, backgrounds and texts for one rarity.</summary>
public sealed class RaritySettings
{
    /// <summary>
    /// An entry that omits this keeps the default value of Rarity and cannot be told from one that
    /// names that value.
    /// </summary>
    public Rarity TargetRarity;
    /// <summary>
    /// Colours start as white, so an entry that omits one gets white and not the type's default.
    /// </summary>
    public Color RarityColor = Color.White;
    public Color RarityBackgroundColor = Color.White;
    public Color ProfileTopColor = Color.White;
    public Color CharacterBorderColors = Color.White;
    public Color WingsColor = Color.White;
    public Color RarityUpPatternColor = Color.White;
    public Color RarityUpColor = Color.White;
    public Color ArtifactRarityColor = Color.White;
    /// <summary>
    /// Unlike the colours, references have no initial value: one that is left out is null.
    /// </summary>
    public ContentReference ProfileTopBackground;
    /// <summary>
    /// Each size is a separate reference, and nothing here replaces a missing size with another.
    /// </summary>
    public ContentReference ItemBackground;
    public ContentReference ItemSmallBackground;
    public ContentReference ItemMediumBackground;
    public ContentReference ItemBigBackground;
    public ContentReference ItemTinyBackground;
    public ContentReference CraftSlotBackground;
    public ContentReference RecipeBackground;
    public ContentReference RecipeCountBackground;
    public ContentReference CharacterBorder;
    public ContentReference CharacterRoleBackground;
    public ContentReference Flag;
    public ContentReference FlagModel;
    public ContentReference ItemCountBackground;
    public ContentReference RuneSmallBackground;
    public ContentReference RuneMediumBackground;
    public ContentReference EnchantSmallBackground;
    public ContentReference EnchantMediumBackground;
    public ContentReference TitleBackground;
    public ContentReference SpellBackgroundBig;
    public ContentReference SpellBackgroundSmall;
    public ContentReference SpellBorder;
    public ContentReference SpellCounter;
    public ContentReference BattleCardBackground;
    public ContentReference CarftRarityUpBackground;
    public ContentReference IntermediateCraftBackground;
    public Color MiniGameCursorRarityBackground = Color.White;
    /// <summary>
    /// The texts are null until they are set.
    /// </summary>
    public string RarityLocalization;
    public string RarityCraftofferLocalization;
    public string RarityBarracksUnitLocalization;
    public string RarityNotification;
}
