/*
 * Extends the common level data with an icon and a value text, both copied from the record at
 * construction; RecipeUpgradeItemFactory falls back to it for types without their own class.
 */
namespace Korvo.Game.Craft;

using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>A mastery level that improves a value of the recipe.</summary>
public sealed class SimpleRecipeUpgrade(RecipeUpgradeDto record, ItemFactory itemFactory)
    : RecipeUpgrade(record, itemFactory)
{
    public string MainIcon = record.MainIcon;
    public string UpgradeValue = record.UpgradeValue;

    public bool IsNeedShowValue => IsNeedShowUpgradeValue();

    /// <summary>
    /// False for a null or empty value.
    /// </summary>
    public bool IsNeedShowUpgradeValue() => !string.IsNullOrEmpty(UpgradeValue);

    public sealed class SimpleRecipeUpgradeFactory : Factory<RecipeUpgradeDto, SimpleRecipeUpgrade>;
}
