/*
 * Announces a recipe under the fixed type Mastering, with its own display time.
 */
namespace Korvo.UI;

using Korvo.Game.DTO;

/// <summary>A recipe can be used from now on.</summary>
public sealed class OpenedRecipeNotificationData : BaseSideNotificationData
{
    public OpenedRecipeNotificationData(CraftItem recipe, ItemFactory itemFactory)
        : base(CraftNotificationType.Mastering, itemFactory)
    {
        Recipe = recipe;
        // The recipe must not be null, because its description is read here.
        Text = recipe.LocalizedDescription;
        ShowTime = 5;
    }

    public CraftItem Recipe { get; }
}
