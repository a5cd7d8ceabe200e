/*
 * Checks ContentLint, which looks for names in windows, graphs, tutorials and tables that nothing
 * defines. One test runs it over the real content and expects no problem. The others give a few
 * invented files to Lint, which writes them to a temporary folder, and compare the complete list
 * of messages. Classes, members and messages of the client are taken from its code, so names such
 * as PlayerCurrency in these files are real ones.
 */
namespace Korvo.Tests.Content;

using Korvo.ContentBuilder;
using Korvo.Engine;
using Korvo.Protocol;
using Korvo.Tests.UI;
using Newtonsoft.Json.Linq;

/// <summary>Finds names in windows and graphs that do not exist.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class ContentTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("korvo-lint-").FullName;

    public ContentTests() => UiTheme.Load();

    public void Dispose() => Directory.Delete(_folder, true);

    [Fact]
    public void Everything_that_the_content_refers_to_exists()
    {
        // Empty, so that no file counts as known from an earlier run.
        var noKnownFiles = new Dictionary<string, SourceFolder.FileFingerprint>();
        var sources = new SourceFolder(SourceContent.Folder, noKnownFiles);
        // Besides the files, the lint needs the addresses of the built content and every text in
        // the tables, against which it checks references and ids.
        var problems = new ContentLint(sources.Files, BuiltContent.Addresses, GetTableIds()).FindProblems();
        // A comparison of texts would only show their beginning.
        Assert.True(problems.Count == 0, string.Join("\n", problems));
    }

    /// <summary>
    /// A case without a problem is one that must pass, and mostly stands beside its misspelt twin.
    /// In lists such as "send" or "items" each word is checked alone: of "PlayerCurrency:Coin
    /// Shiny:Coin Rnue:Coin" the first is a class, the second a variant from the configuration, and
    /// only the third is reported. A wrong path in the template of a row is reported there, hence
    /// "Wrong.xml:1".
    /// </summary>
    [Theory]
    [InlineData("<Text key='shop.title'/>", null)]
    [InlineData("<Text key='shop.titel'/>", "There is no text \"shop.titel\".")]
    [InlineData("<Image picture='svord'/>", "There is no picture \"svord\".")]
    [InlineData("<Object is='NavButton' send='GoToHomeScreen@x Mistyped'/>", "There is no message \"Mistyped\".")]
    [InlineData("<Label text='@Player.AccountInfo.Level'/>", null)]
    [InlineData(
        "<Label text='@Player.AccountInfo.Levle'/>",
        "The path Player.AccountInfo.Levle is invalid: PlayerAccountInfo has no member \"Levle\"."
    )]
    [InlineData("<Label text='@Plaeyr.ID'/>", "The path Plaeyr.ID is invalid: there is no model \"Plaeyr\".")]
    [InlineData("<Label text='@Cache.Picked.Data.ItemId'/>", null)]
    [InlineData(
        "<Label text='@Cache.Picked.Data.Weight'/>",
        "The path Cache.Picked.Data.Weight is invalid: ItemBase has no member \"Weight\"."
    )]
    [InlineData(
        "<Label text='@Cache.Lost.Data'/>",
        "The path Cache.Lost.Data is invalid: there is no \"Lost\" in content/cache/."
    )]
    [InlineData("<List data='@Player.PlayerCurrencies.AllResources' item='Coin'/>", null)]
    [InlineData("<List data='@Player.PlayerCurrencies.AllResources' item='Ruby'/>", "There is no content \"Ruby\".")]
    [InlineData(
        "<List data='@Player.PlayerCurrencies.AllResources' item='Wrong'/>",
        "The path Colour is invalid: PlayerCurrency has no member \"Colour\".",
        "Wrong.xml:1"
    )]
    [InlineData(
        "<Label text='@Player.PlayerCurrencies.AllResources.Count'/>",
        "The path Player.PlayerCurrencies.AllResources.Count is invalid: List`1 has no member \"Count\"."
    )]
    [InlineData(
        "<List data='@Player.PlayerCurrencies.AllResources' items='PlayerCurrency:Coin Shiny:Coin Rnue:Coin'/>",
        "There is no class or variant \"Rnue\"."
    )]
    [InlineData("<Label text='@Player.ID [shop.title] {0} [shop.each]'/>", "There is no text \"shop.each\".")]
    [InlineData(
        "<Label is='UpdatedFormattedTextDataView' data='@Player.ID' format='[shop.left] {0}'/>",
        "There is no text \"shop.left\"."
    )]
    [InlineData(
        "<Object active='@Player.ID is 5'/>",
        "\"Player.ID is 5\" is not a rule. Examples: \"@IsOpen\", \"@!IsOpen\", \"@Count > 5\", \"@Mail != null\"."
    )]
    [InlineData(
        "<Object is='NavButton ContextUpdater' send='Turned' updateOn='Turned Unsent'/>",
        "There is no message \"Unsent\"."
    )]
    [InlineData(
        "<Label is='LocalizationTextComponent'/>",
        "In Shop, \"_textComponent\" of LocalizationTextComponent is not set."
    )]
    public void Missing_references_are_reported_with_file_and_line(
        string line,
        string problem,
        string place = "Shop.xml:2"
    )
    {
        string[] found =
        [
            .. Lint(
                ("ui/Window.xml", "<Object is='ContextDataViewModel'/>"),
                ("ui/Shop.xml", $"<Window>\n{line}</Window>"),
                (
                    "ui/widgets/List.xml",
                    "<Object parameters='data, item' is='PrefabsCollection PrefabsDataView' data='{data}' item='{item}'/>"
                ),
                (
                    "ui/widgets/Text.xml",
                    "<Label parameters='key' is='UniversalTextComponent LocalizationTextComponent' textComponent='this' _key='{key}'/>"
                ),
                ("ui/Coin.xml", "<Label is='SubDataViewModel' text='@Count'><Label text='@Player.ID'/></Label>"),
                ("ui/Wrong.xml", "<Label is='SubDataViewModel' text='@Colour'/>"),
                (
                    "config/PrefabCollectionTypes.json",
                    "[{TypeName: 'Korvo.Game.DTO.ItemBase', VariantList: [{Name: 'Shiny'}]}]"
                ),
                ("cache/shop.txt", "Picked Korvo.Game.DTO.ItemBase"),
                ("texts/en/shop.txt", "shop.title = Shop")
            ),
        ];
        // Compares the whole list, so a second message for the same line fails the test as well.
        Assert.Equal(problem == null ? [] : [$"content/ui/{place}: {problem}"], found);
    }

    /// <summary>
    /// "ItemId" stands in the same rule and is a member of ItemBase, so only the misspelt name
    /// beside it is reported.
    /// </summary>
    [Fact]
    public void Unknown_classes_and_members_in_template_rules_are_reported() =>
        Assert.Equal(
            [
                "content/PrefabCollectionTypes.json: A rule for ItemBase uses \"Lenght\", which is not a member.",
                "content/PrefabCollectionTypes.json: There is no class \"Korvo.Gone\".",
            ],
            Lint(
                (
                    "PrefabCollectionTypes.json",
                    "[{TypeName: 'Korvo.Gone'}, {TypeName: 'Korvo.Game.DTO.ItemBase', VariantList: [{CompareData: [{MemberNames: ['ItemId', 'Lenght']}]}]}]"
                )
            )
        );

    [Fact]
    public void Mismatches_between_graphs_and_windows_are_reported()
    {
        // Messages are checked both ways. "OpenChest" is sent by the window and awaited by the
        // graph, "OpenSafe" is only sent, and "OpenDoor" is only awaited.
        var found = Lint(
            (
                "ui/Shop.xml",
                """
                <Object is="NavButton" send="OpenChest"><Add is="BaseWindow"/>
                  <Object is="NavButton" send="OpenSafe"/>
                </Object>
                """
            ),
            (
                "graphs/Main.graph",
                """
                screen Shop
                  views Shop Shopp
                  OpenChest > Shop
                  OpenDoor > Shop
                  GoToHomeScreen > Town
                """
            )
        );

        // No window sends GoToHomeScreen either, but the code of the client does.
        Assert.Equal(
            [
                "content/graphs/Main.graph:2: There is no view \"Shopp\".",
                "content/graphs/Main.graph:4: There is no message \"OpenDoor\".",
                "content/graphs/Main.graph:5: There is no node \"Town\".",
                "content/ui/Shop.xml:2: There is no message \"OpenSafe\".",
            ],
            found
        );
    }

    [Fact]
    public void Unknown_names_in_tutorials_are_reported() =>
        Assert.Equal(
            [
                .. new[] { "InstantiateUIWidgetUnit", "SetActiveHeroName", "ShowPointerUnit" }.Select(node =>
                    $"content/tutorials/first.script: {node} is used here, so remove its [Unused]."
                ),
                "content/tutorials/first.script:11: There is no object \"lidd\".",
                "content/tutorials/first.script:2: There is no view \"Shopp\".",
                "content/tutorials/first.script:3: There is no place \"chset\" in Shop.",
                "content/tutorials/first.script:4: There is no node \"TutorialCompleted\".",
                "content/tutorials/first.script:5: TutorialCompleteUnit has no input \"Quest\". Its inputs are: QuestId.",
                "content/tutorials/first.script:6: There is no address \"figure_mayor\".",
                "content/tutorials/first.script:6: There is no text \"hello\".",
                "content/tutorials/first.script:6: There is no text \"mayor.name\".",
                "content/tutorials/first.script:8: There is no id \"heroine_1\".",
                "content/tutorials/first.script:9: There is no place \"chest\" in Bag.",
            ],
            Lint(
                (
                    "ui/Shelf.xml",
                    """<Object is="BaseWindow"><Set field="places"><Item name="chest" at="this"/></Set></Object>"""
                ),
                ("ui/Shop.xml", "<Shelf><Object name='lid'/></Shelf>"),
                (
                    "ui/Bag.xml",
                    "<Object is='BaseWindow'><Object is='PrefabsCollection PrefabsDataView' spawner='items'/></Object>"
                ),
                (
                    "tutorials/first.script",
                    """
                    InstantiateUIWidget Shop Shop/chest
                    InstantiateUIWidget Shop Shopp/chest
                    InstantiateUIWidget Shop Shop/chset
                    TutorialCompleted
                    TutorialComplete Quest=@QuestId
                    PlayDialog Phrases=[mayor:hello]
                    SetActiveHeroName hero_1
                    SetActiveHeroName heroine_1
                    ShowPointer Shop/chest MoveToObject=Bag/chest
                    ShowPointer Bag/items_sword_1 MoveToObject=Shop/chest
                    ActivateTutorialObject IgnoreBlockerList=[lid lidd]
                    """
                )
            )
        );

    /// <summary>All texts in the tables, because each of them can be an id.</summary>
    static HashSet<string> GetTableIds() =>
        [
            .. new[] { BuiltContent.Game.ConfigurationJson, Json.Write(BuiltContent.Game.Tables) }
                .SelectMany(tables => JObject.Parse(tables).Descendants())
                .OfType<JValue>()
                .Select(value => value.Value)
                .OfType<string>(),
        ];

    IReadOnlyList<string> Lint(params (string Path, string Text)[] files)
    {
        // The files exist only for this call, and the lint gets no others. Whatever a test refers
        // to has to be among them or in the code of the client.
        var sources = new List<SourceFile>();
        foreach (var (path, text) in files)
        {
            string full = Path.Combine(_folder, path);
            Directory.CreateDirectory(Path.GetDirectoryName(full));
            File.WriteAllText(full, text);
            // The relative path is the one that appears in messages after "content/", while the
            // full one is only for reading.
            sources.Add(new(path, full));
        }
        // The addresses are the names of the given files without folder and ending, so
        // "ui/Coin.xml" can be used as "Coin". The only known id is "hero_1".
        return new ContentLint(
            sources,
            sources.Select(s => s.Name).ToHashSet(),
            new HashSet<string> { "hero_1" }
        ).FindProblems();
    }
}
