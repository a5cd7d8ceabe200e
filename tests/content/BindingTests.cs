/*
 * Checks which data paths BindingStep.ReadContexts collects from interface templates. Read writes
 * small templates to a temporary folder, hands them to the step and turns the contexts into text
 * with Write, so that a test compares plain strings. Window and List are shared templates that the
 * tests build their own "Test" template from.
 */
namespace Korvo.Tests.Content;

using Korvo.ContentBuilder;
using Korvo.ContentBuilder.Binding;
using Korvo.Engine;

public sealed class BindingTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new object for each test case, so no case finds the templates of another.
    /// </summary>
    readonly string _folder = Directory.CreateTempSubdirectory("korvo-binding-").FullName;

    public void Dispose() => Directory.Delete(_folder, true);

    string Read(params (string Name, string Text)[] templates)
    {
        foreach (var (name, text) in templates)
            File.WriteAllText(Path.Combine(_folder, name + ".xml"), text);
        // The first name is the one that errors show, as in "content/ui/Test.xml:3", and the
        // second is where the text really lies.
        var contexts = BindingStep.ReadContexts(
            templates.Select(t => new SourceFile($"ui/{t.Name}.xml", Path.Combine(_folder, t.Name + ".xml")))
        );
        return string.Join("\n", contexts.Select(c => $"{c.Context}: {Write(c.Data)}"));
    }

    /// <summary>
    /// Writes an entry as Name=Path, then "&gt;" with the cache name and the entries below it in
    /// brackets, each only if there is one. It calls itself for these, so
    /// "Bag.Items=Bag.Items[Width=Width]" is a list whose rows use Width.
    /// </summary>
    static string Write(IEnumerable<DataEntry> data) =>
        string.Join(
            ", ",
            data.Select(d =>
                $"{d.Name}={d.Path}{(d.CacheName == "" ? "" : $">{d.CacheName}")}{(d.SubData.Count == 0 ? "" : $"[{Write(d.SubData)}]")}"
            )
        );

    static readonly (string, string) Window = ("Window", """<Object is="ContextDataViewModel"/>""");
    static readonly (string, string) List = (
        "List",
        """<Object parameters="data, item, items, cache" data="{data}" item="{item}" items="{items}"/>"""
    );

    [Theory]
    [InlineData("""<Label text="@Player.Gold Now {0}" other="a@b"/>""", "Player.Gold=Player.Gold")]
    [InlineData(
        """<Data name="Hero" path="Cache.Unit.Data"/><Label text="@Hero.Level"/><Label active="@Hero.Id = @Player.Id"/>""",
        "Hero=Cache.Unit.Data, Hero.Level=Cache.Unit.Data.Level, Hero.Id=Cache.Unit.Data.Id, Player.Id=Player.Id"
    )]
    [InlineData("""<Coin id="gem"/>""", "Player.gem.Count=Player.gem.Count")]
    [InlineData(
        """<List data="@Bag.Items" item="Item" items="Rune:RuneItem" cache="Picked"/><Label text="@Bag.Items.Count"/>""",
        "Bag.Items=Bag.Items>Picked[Name=Name, this=(this), Parts=Parts[Name=Name], Tier=Tier], Bag.Items.Count=Bag.Items.Count"
    )]
    [InlineData(
        """<Data name="Items" path="Bag.Items"><Data name="Name" path="DATA_VARIANTS"><Data path="(Rune).Title"/></Data></Data>"""
            + """<List data="@Items" item="Part"/>""",
        "Items=Bag.Items[Name=DATA_VARIANTS[=(Rune).Title]]"
    )]
    [InlineData("""<List data="@Bag.Items" item="Sized"/>""", "Bag.Items=Bag.Items[Width=Width]")]
    public void Binding_paths_are_collected_from_templates(string inside, string bound) =>
        Assert.Equal(
            "Test: " + bound,
            Read(
                Window,
                List,
                ("Coin", """<Label parameters="id" text="@Player.{id}.Count"/>"""),
                ("Item", """<Label text="@Name"><Label text="@this"/><List data="@Parts" item="Part"/></Label>"""),
                ("RuneItem", """<Label text="@Tier"/>"""),
                ("Part", """<Label text="@Name"/>"""),
                ("Sized", """<Label parameters="side=@Width" text="{side}"/>"""),
                ("Test", $"<Window>{inside}</Window>")
            )
        );

    [Fact]
    public void The_selection_from_the_same_data_cannot_be_stored_under_two_names()
    {
        // "cache" is the name under which a list stores the selected item. "Bag" can only have one.
        const string twoLists = """
            <Window>
              <List data="@Bag" item="x" cache="A"/>
              <List data="@Bag" item="x" cache="B"/>
            </Window>
            """;

        var error = Assert.Throws<ContentException>(() => Read(Window, List, ("Test", twoLists)));

        Assert.Equal("content/ui/Test.xml:3: The selection in \"Bag\" is already stored in \"A\".", error.Message);
    }
}
