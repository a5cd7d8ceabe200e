/*
 * Checks how the builder reads its text tables, on tables written in the tests. CreateTables makes
 * a small content folder with a table, a few known items, one text, an icon, a sound and a route,
 * so that both valid and unknown names can be tried. Reading a cell with a fault does not throw:
 * the error is collected, and ThrowIfErrors throws them together at the end. The error tests
 * therefore read the cells first and then call it.
 */
namespace Korvo.Tests.Content;

using Korvo.ContentBuilder;
using Korvo.ContentBuilder.Tables;
using Korvo.Engine;
using Korvo.Game.Player;

public sealed class SourceTableTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance for each test case, so the cases do not share these files.
    /// GetTempFileName also creates the file, so Dispose has something to delete even if a test
    /// stops early.
    /// </summary>
    readonly string _file = Path.GetTempFileName();
    readonly string _sounds = Path.GetTempFileName();
    readonly string _graph = Path.GetTempFileName();

    public void Dispose()
    {
        File.Delete(_file);
        File.Delete(_sounds);
        File.Delete(_graph);
    }

    /// <summary>
    /// The list entries give the paths that the builder sees, and the temporary files give their
    /// contents. The icon has no file, because only its name is looked up.
    /// </summary>
    SourceTables CreateTables(string text)
    {
        File.WriteAllText(_file, text);
        File.WriteAllText(_sounds, "sound clink, volume 0.5\n  bell: B5\n");
        File.WriteAllText(_graph, "anywhere\n  ShowBag > BagNode\n");
        var folder = new SourceTables(
            [new SourceFile("tables/things.txt", _file)],
            ["sword.name"],
            [new("ui/icon_sword.svg", ""), new("sounds/UI.sound", _sounds), new("graphs/Main.graph", _graph)]
        );
        // Items must be registered before a test reads cells that name them. Others, such as
        // "wod", count as unknown.
        folder.ItemNames.AddItem("wood", ItemType.COIN);
        folder.ItemNames.AddItem("sword", ItemType.BASE_ITEM);
        return folder;
    }

    [Fact]
    public void Table_cells_are_read_by_column_name()
    {
        var rows = CreateTables(
            """
            # What there is.
            thing | price              | time  | rarity      | loot
            == forge
            sword | wood:3 sword+rare  | 1h30m | common-rare | wood:2-4@25% sword

            rest
            """
        )["things"];
        // The comment line, the header and the group line are not rows, so the first row is the
        // sword.
        var sword = rows[0];
        Assert.Equal("forge", sword.Group);
        Assert.Equal("sword.name", sword.NameKey);
        // 1h30m is 3600 + 1800 seconds.
        Assert.Equal(5400, sword.GetSeconds("time"));
        // Materials such as wood have the same type as coins.
        Assert.Equal(
            [(ItemType.COIN, "wood", 3, Rarity.None), (ItemType.BASE_ITEM, "sword", 1, Rarity.Rare)],
            sword.GetItemsWithRarity("price").Select(x => (x.Type, x.Id, x.Value, x.MinimalRarity))
        );
        // A range includes both ends and the values between them.
        Assert.Equal([Rarity.Common, Rarity.Uncommon, Rarity.Rare], sword.GetEnumRange<Rarity>("rarity"));
        // "wood:2-4@25%" gives 2 to 4 pieces with a chance of 0.25. A bare "sword" means exactly
        // one, with a chance of 1.
        Assert.Equal(
            [(2, 4, 0.25f), (1, 1, 1f)],
            sword.GetDropChances("loot").Select(x => (x.MinCount, x.MaxCount, x.DropChance))
        );

        var rest = rows[1];
        Assert.Equal("forge", rest.Group); // A blank line does not end a group.
        // The row has only its first cell. Missing cells count as empty and are not an error.
        Assert.Empty(rest.GetItems("price"));
    }

    [Theory]
    [InlineData("wod:3", "\"wod\" in the column \"price\" is not an item")]
    [InlineData("wood:many", "should be like wood:3")]
    [InlineData("wood:3 | too much", "3 cells, but only 2 columns")]
    public void Table_errors_are_reported_with_file_and_line(string cell, string expected)
    {
        var folder = CreateTables($"thing | price\n\n# a comment\nsword | {cell}\n");
        // GetItems must not throw here, or the test would end before ThrowIfErrors.
        foreach (var row in folder["things"])
            row.GetItems("price");
        var error = Assert.Throws<ContentException>(folder.ThrowIfErrors);
        Assert.StartsWith("content/tables/things.txt:4: ", error.Message);
        Assert.Contains(expected, error.Message);
    }

    /// <summary>
    /// An empty icon cell falls back to "icon_" and the name of the row, here "icon_axe". A name in
    /// the cell is used as it stands, so "sword" does not find icon_sword.svg. Empty sound and
    /// message cells are accepted.
    /// </summary>
    [Theory]
    [InlineData("icon_sword | clink | ShowBag")]
    [InlineData("", "content/tables/things.txt:2: There is no \"icon_axe.svg\" in content/ui.")]
    [InlineData("sword", "content/tables/things.txt:2: There is no \"sword.svg\" in content/ui.")]
    [InlineData(
        "icon_sword | clonk | ShowBox",
        "content/tables/things.txt:2: There is no sound \"clonk\" in content/sounds.",
        "content/tables/things.txt:2: The message \"ShowBox\" does not open anything. Add a route for it in content/graphs/MainGraph."
    )]
    public void Icons_sounds_and_messages_named_in_a_row_must_exist(string cells, params string[] errors)
    {
        var folder = CreateTables($"thing | icon | sound | opens\naxe | {cells}\n");
        var row = folder["things"][0];
        _ = row.Icon;
        row.GetSound("sound");
        row.GetMessage("opens");
        // Without errors nothing is thrown, and the null exception becomes an empty list.
        // Otherwise the message has one line per error, in the order in which the cells were read.
        Assert.Equal(errors, Record.Exception(folder.ThrowIfErrors)?.Message.Split('\n') ?? []);
    }

    /// <summary>The builder requires the texts of every recipe and item in this way.</summary>
    [Fact]
    public void A_missing_text_is_reported_once_with_file_and_line()
    {
        var folder = CreateTables("thing\nsword\nblade\n");
        foreach (var row in folder["things"])
            row.RequireText("sword.text");

        Assert.Equal(
            "content/tables/things.txt:2: There is no text \"sword.text\" in content/texts/en.",
            Assert.Throws<ContentException>(folder.ThrowIfErrors).Message.Trim()
        );
    }
}
