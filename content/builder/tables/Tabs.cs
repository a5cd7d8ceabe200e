namespace Korvo.ContentBuilder.Tables;

/// <summary>The tabs of all lists, and under which of them a thing stands.</summary>
static class Tabs
{
    /// <summary>Stands first within every tab that has others in it, and lists what they all hold.</summary>
    const string Everything = "tab_all";

    public static void Build(TableFolder tables, GameTables game)
    {
        var rows = tables["tabs"];
        foreach (var row in rows)
            game.Config.CategoryTemplate.Add(
                new()
                {
                    ID = row.Id,
                    LocalizationKey = row.NameKey,
                    Icon = row.Icon,
                    SelectedIcon = row.Icon,
                    SortOrder = row.Number("order"),
                    AggregateCategory = rows.Exists(inner => inner.Reference("in", "tabs") == row.Id)
                        ? Everything
                        : null,
                }
            );
    }

    /// <summary>The tab that a row names, and the one in which that stands; a tab at the top is both.</summary>
    public static (string Main, string Sub) TabOf(this TableFolder tables, Row row) =>
        row.Reference("tab", "tabs") is { } tab ? (tables.Row("tabs", tab).Text("in", tab), tab) : default;
}
