namespace Korvo.Game.Player;

/// <summary>The recipes that the player has marked as favourites.</summary>
public sealed class FavoritesStorage
{
    public List<string> FavoritRecipes = [];

    public bool IsRecipeInFavorits(string recipeId) => FavoritRecipes.Contains(recipeId);
}
