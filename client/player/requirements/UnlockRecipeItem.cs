namespace Korvo.Game.DTO;

using Korvo.Core;

/// <summary>A recipe that can now be crafted.</summary>
/// <param name="recipe">Null if the recipe is missing in the config.</param>
public sealed class UnlockRecipeItem(UnlockContentDto unlockContentDto, CraftRecipeDto recipe)
    : BaseUnlockContentItem(unlockContentDto)
{
    public override string Name => recipe?.Name.Translate();
    public override string Description => recipe?.Description.Translate();
}
