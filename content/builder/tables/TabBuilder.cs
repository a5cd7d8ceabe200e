namespace Korvo.ContentBuilder.Tables;

/// <summary>Builds the tabs of item lists, and finds the tab of an item.</summary>
static class TabBuilder
{
    /// <summary>The first tab inside each main tab. It lists the items of all others there.</summary>
    const string AllItemsTab = "tab_all";

    public static void Build(SourceTables tables, GameTables game)
    {
        var rows = tables["tabs"];
        foreach (var row in rows)
        {
            bool hasInnerTabs = rows.Exists(inner => inner.GetReference("in", "tabs") == row.Id);
            game.Config.CategoryTemplate.Add(
                new()
                {
                    ID = row.Id,
                    LocalizationKey = row.NameKey,
                    Icon = row.Icon,
                    SelectedIcon = row.Icon,
                    SortOrder = row.GetInt("order"),
                    AggregateCategory = hasInnerTabs ? AllItemsTab : null,
                }
            );
        }
    }

    /// <summary>Returns the tab of a row and its main tab. For a main tab, both are the same.</summary>
    public static (string Main, string Sub) GetTab(this SourceTables tables, SourceRow row) =>
        row.GetReference("tab", "tabs") is { } tab ? (tables.GetRow("tabs", tab).GetText("in", tab), tab) : default;
}
