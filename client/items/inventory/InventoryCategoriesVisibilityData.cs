namespace Korvo.Game.ProfileWindow;

using Korvo.Extensions;
using Korvo.Game.Player;

/// <summary>
/// All tabs that have ever contained an item. They are stored in the account, so that a tab is still shown when it is
/// empty.
/// </summary>
public sealed class InventoryCategoriesVisibilityData
{
    const string MAIN_KEY = "visible_categories";
    const string SUB_KEY = "visible_sub_categories_";

    public OrderedDictionary<string, MainCategoryVisibilityData> MainCategories { get; } = [];

    /// <summary>Returns the record of a tab, and creates it if necessary.</summary>
    public MainCategoryVisibilityData GetOrAdd(string id)
    {
        var record = MainCategories.GetOrAdd(id);
        record.ID = id;
        return record;
    }

    public void LoadVisibilityCategories(AccountInfoStorage accountInfoStorage)
    {
        foreach (string id in Read(MAIN_KEY))
        {
            var record = GetOrAdd(id);
            foreach (string sub in Read(SUB_KEY + id))
                record.AddSubCategory(sub);
        }

        string[] Read(string key) =>
            accountInfoStorage.GetValue(key, "") is { Length: > 0 } text ? text.Split(';') : [];
    }

    public void SaveVisibilityCategories(AccountInfoStorage accountInfoStorage)
    {
        foreach (var (id, record) in MainCategories)
            accountInfoStorage.SetValue(
                SUB_KEY + id,
                string.Join(';', record.SubCategoriesNames.Keys),
                ignoreIfEquals: true
            );
        accountInfoStorage.SetValue(MAIN_KEY, string.Join(';', MainCategories.Keys), ignoreIfEquals: true);
    }
}

/// <summary>A main tab and its visible sub-categories.</summary>
public sealed class MainCategoryVisibilityData
{
    public string ID;

    /// <summary>The ids of the sub-categories, in the order in which they were added. Key and value are the same.</summary>
    public OrderedDictionary<string, string> SubCategoriesNames = [];

    public void AddSubCategory(string id) => SubCategoriesNames[id] = id;
}
