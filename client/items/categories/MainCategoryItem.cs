namespace Korvo.Game.Player.Categories;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Logging;
using Korvo.Protocol;

/// <summary>
/// A tab that puts its items into sub-categories. Creates the sub-categories when they are needed, but does not sort
/// them. The owner of the tab must do that.
/// </summary>
public class MainCategoryItem : CategoryItem
{
    public SubCategoryItem SelectedSubCategory;

    protected readonly CategoryFactory _categoryFactory;
    readonly Dictionary<string, SubCategoryItem> _categoryCache = [];

    public MainCategoryItem(string id, DynamicConfig dynamicConfig, CategoryFactory categoryFactory)
        : base(id, dynamicConfig)
    {
        _categoryFactory = categoryFactory; // Before CreateSubCategory, whose overrides need it, too.
        if (string.IsNullOrEmpty(Config?.AggregateCategory))
            return;
        AggregateSubCategory = Add(CreateSubCategory(Config.AggregateCategory));
        AggregateSubCategory.IsAggregateCategory = true;
    }

    public List<SubCategoryItem> SubCategories { get; } = [];

    /// <summary>The sub-category that lists all items; null if the config does not define one.</summary>
    public SubCategoryItem AggregateSubCategory { get; }
    public int SubCategoriesCount => SubCategories.Count;
    public int SelectedSubCategoryItemsCount => SelectedSubCategory?.ItemsCount ?? 0;

    public SubCategoryItem GetSubCategory(string id) => _categoryCache.GetValueOrDefault(id ?? "");

    /// <summary>Selects the sub-category with this id. If there is none, selects the first one, if any.</summary>
    public void SetSubCategory(string id) =>
        SelectedSubCategory =
            SubCategories.Find(sub => sub.IsValid && sub.Config.ID == id)
            ?? SubCategories.FirstOrDefault()
            ?? SelectedSubCategory;

    public virtual SubCategoryItem CreateSubCategory(string subCategoryId) =>
        (SubCategoryItem)_categoryFactory.CreateCategory(isMain: false, subCategoryId);

    /// <param name="newSubCategory">
    /// The sub-category that was created for the item; null if the sub-category already existed.
    /// </param>
    public virtual void HandleItem(ItemBase item, out SubCategoryItem newSubCategory)
    {
        newSubCategory = null;
        // Uses the item's own sub-category, which is created if the config contains it, or else the fallback.
        string id = string.IsNullOrEmpty(item.SubCatagory) ? FALLBACK_SUB_CATEGORY : item.SubCatagory;
        var sub = GetSubCategory(id);
        if (sub == null)
        {
            newSubCategory = TryAddSubCategory(id);
            sub = newSubCategory ?? GetSubCategory(FALLBACK_SUB_CATEGORY);
        }
        if (sub == null)
        {
            VantorLog.LogError(
                LogCategory.PLAYER_STATE,
                $"Can not create sub category {id} try create default sub category"
            );
            // Adds the fallback even if the config lacks it, so that the item is listed.
            sub = Add((SubCategoryItem)_categoryFactory.CreateCategory(isMain: false, FALLBACK_SUB_CATEGORY));
            newSubCategory = sub;
        }

        sub.HandleItem(item);
        if (sub != AggregateSubCategory)
            AggregateSubCategory?.HandleItem(item);
    }

    /// <summary>Adds a sub-category that is shown even while it contains no items.</summary>
    public virtual void CreateEmptySubCategory(string subCategoryId)
    {
        if (GetSubCategory(subCategoryId) == null)
            TryAddSubCategory(subCategoryId);
    }

    /// <summary>Creates and adds a sub-category. Returns null if it is missing in the config.</summary>
    SubCategoryItem TryAddSubCategory(string id)
    {
        var created = CreateSubCategory(id);
        return created.IsValid ? Add(created) : null;
    }

    SubCategoryItem Add(SubCategoryItem sub)
    {
        sub.SetParent(this);
        SubCategories.Add(sub);
        _categoryCache[sub.Id] = sub;
        return sub;
    }

    public sealed class MainCategoryFactory : Factory<string, MainCategoryItem>;
}
