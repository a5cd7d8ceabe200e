namespace Korvo.Game.DTO;

using Korvo.Game.Player.Categories;

/// <summary>Makes the tabs of all lists from their ids.</summary>
public sealed class CategoryFactory(
    CategoryItem.Factory categoryFactory, SubCategoryItem.SubCategoryFactory subCategoryFactory, MainCategoryItem.MainCategoryFactory mainCategoryFactory,
    ShopMainCategoryItem.ShopMainCategoryFactory shopMainCategoryFactory, ShopSubCategoryItem.ShopSubCategoryFactory shopSubCategoryFactory)
{
    /// <summary>The tabs of the quests.</summary>
    public const string CATEGORY_NAME_DAILY = "DailyQuests", CATEGORY_NAME_OTHER = "StoryQuests";

    public CategoryItem CreateSimpleCategory(string categoryId) => categoryFactory.Create(categoryId);

    /// <summary>A group of the recipes of a building.</summary>
    public CategoryItem CreateBuildingCategory(string categoryId) => categoryFactory.Create(categoryId);

    public CategoryItem CreateCategory(bool isMain, string categoryId) =>
        isMain ? mainCategoryFactory.Create(categoryId) : subCategoryFactory.Create(categoryId);

    public CategoryItem CreateShopCategory(bool isMain, string categoryId) =>
        isMain ? shopMainCategoryFactory.Create(categoryId) : shopSubCategoryFactory.Create(categoryId);
}
