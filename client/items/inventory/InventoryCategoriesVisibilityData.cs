namespace Korvo.Game.ProfileWindow;

using Korvo.Extensions;
using Korvo.Game.Player;

/// <summary>
/// The tabs that have ever held something. The account keeps them, so that none vanishes with its last item.
/// </summary>
public sealed class InventoryCategoriesVisibilityData
{
    const string MAIN_KEY = "visible_categories";
    const string SUB_KEY = "visible_sub_categories_";

    public OrderedDictionary<string, MainCategoryVisibilityData> MainCategories { get; } = [];

    /// <summary>The record of a tab, which is remembered from now on.</summary>
    public MainCategoryVisibilityData Remember(string id)
    {
        var record = MainCategories.GetOrAdd(id);
        record.ID = id;
        return record;
    }

    public void LoadVisibilityCategories(AccountInfoStorage accountInfoStorage)
    {
        foreach (string id in Read(MAIN_KEY))
        {
            var record = Remember(id);
            foreach (string sub in Read(SUB_KEY + id))
                record.SubCategoriesNames[sub] = sub;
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

/// <summary>One tab and those of its sub-categories that are shown.</summary>
public sealed class MainCategoryVisibilityData
{
    public string ID;

    /// <summary>Each id under itself.</summary>
    public OrderedDictionary<string, string> SubCategoriesNames = [];
}
