namespace Korvo.Game.DTO;

using Korvo.Engine;

/// <summary>A recipe for an expedition. Its icon is the image of the destination.</summary>
public sealed class ExpeditionItem(
    CraftRecipeDto recipe,
    int efficiency,
    int progress,
    ItemContext context,
    CraftItem.Services services
) : CraftItem(recipe, efficiency, progress, context, services)
{
    public override string ItemIcon => recipeConfig.BackgroundIcon;

    public sealed class FactoryExpedition : Factory<CraftRecipeDto, int, int, ExpeditionItem>;
}
