namespace Korvo.Game.Player.Categories;

/// <summary>A tab with sub-categories.</summary>
public class MainCategoryItem : CategoryItem;
