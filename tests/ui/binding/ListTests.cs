namespace Korvo.Tests.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Protocol;
using Korvo.UI;

[Collection(nameof(SingleClientCollection))]
public sealed class ListTests : BoundWindowFixture
{
    public sealed record Thing(string Name, int Count = 0, DayOfWeek Day = default, Thing Part = null);

    sealed record Rune(string Name);

    public object Things;

    static readonly (string, string)[] Templates =
    [
        (
            "Line.xml",
            "<Label is='SubDataViewModel' text='@Name' size='*x50'><Add is='TransformDataView' data='@Name'/></Label>"
        ),
        ("Fancy.xml", "<Label is='SubDataViewModel' text='@Name *{0}*'/>"),
        ("Entry.xml", "<Label is='SubDataViewModel' text='@Key'/>"),
        ("RuneEntry.xml", "<Label is='SubDataViewModel' text='@Value.Name'/>"),
        ("Gap.xml", "<Label text='-'/>"),
    ];

    void OpenList(string settings) =>
        OpenWindow(
            $"<Object name='list' {settings} data='@Test.Things'/>".Replace(
                " is='",
                " is='PrefabsCollection PrefabsDataView "
            ),
            Templates
        );

    static List<Thing> ParseThings(string names) =>
        [.. names.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(name => new Thing(name))];

    PrefabsDataView List => GetPart<PrefabsDataView>("list");
    string ShownElements =>
        string.Join(
            ' ',
            List.Transform.Children.Where(c => c.Object.ActiveSelf).Select(c => c.Object.GetComponent<Label>().Text)
        );

    string Show(object things)
    {
        Things = things;
        UpdateWindow(8);
        return ShownElements;
    }

    [Fact]
    public void Elements_that_are_still_loading_show_the_latest_data()
    {
        OpenList("is='Column' item='Line' items='Rune:Fancy'"); // "Fancy" adds the stars.
        Things = ParseThings("a b c");
        UpdateWindow(frames: 0);
        Assert.False(List.IsAllLoaded);
        Assert.Equal("x *y*", Show(new object[] { new Thing("x"), new Rune("y") }));
        Assert.True(List.IsAllLoaded);
    }

    [Fact]
    public void A_single_thing_is_shown_like_a_list_with_one_element()
    {
        OpenList("is='Column' item='Line'");
        Assert.Equal("a b", Show(new object[] { new Thing("a"), new Thing("b") }));
        Assert.Equal("alone", Show(new Thing("alone")));
    }

    [Fact]
    public void A_dictionary_shows_its_entries_with_the_templates_of_their_values()
    {
        // "Entry" shows the key, and "RuneEntry" the name of the rune.
        OpenList("is='Column' item='Entry' items='Rune:RuneEntry'");
        Assert.Equal(
            "first fire",
            Show(new Dictionary<string, object> { ["first"] = new Thing("axe"), ["second"] = new Rune("fire") })
        );
        Assert.Equal(
            "ice second",
            Show(new Dictionary<string, object> { ["first"] = new Rune("ice"), ["second"] = new Thing("axe") })
        );
    }

    [Theory]
    [InlineData(
        "is='Grid' gridLayoutGroup='this' cellSize='100 100' rect='center 300x300'",
        "a b c d - - - - -",
        "a - - - - - - - -"
    )]
    [InlineData("is='Grid' gridLayoutGroup='this' cellSize='100 100' rect='center 300x50'", "a b c d - -", "a - -")]
    // The third row is partly visible.
    [InlineData(
        "is='Grid' gridLayoutGroup='this' cellSize='100 100' spacing='10 10' rect='center 210x243'",
        "a b c d - -",
        "a - - - - -"
    )]
    [InlineData(
        "is='Grid' gridLayoutGroup='this' cellSize='100 100' spacing='10 10' rect='center 210x243' strictComplianceForMainGroup='yes'",
        "a b c d",
        "a - - -"
    )]
    [InlineData("is='Column' layoutGroup='this' rect='center 300x260'", "a b c d -", "a - - - -")]
    [InlineData("is='Column' overrideDummyCount='yes' dummyCount='2'", "a b c d - -", "a - -")]
    [InlineData("is='Column' overrideDummyCount='yes' dummyCount='abc'", "a b c d", "a")]
    public void Empty_slots_fill_the_rest_of_the_view(string settings, string four, string one)
    {
        OpenList(settings + " item='Line' filler='Gap' empty='GridLayout'");
        Assert.Equal(
            [four, one, four],
            [Show(ParseThings("a b c d")), Show(ParseThings("a")), Show(ParseThings("a b c d"))]
        );
    }

    [Fact]
    public void Elements_stay_registered_by_name_when_the_list_gets_shorter()
    {
        OpenList("is='Column' item='Line' spawner='bag' registerChildTransforms='yes'");
        var places = new SortedDictionary<string, RectTransform>();
        List.RegisterTransform += (name, place) => places[name] = place;
        List.UnregisterTransform += name => places.Remove(name);

        Show(ParseThings("axe bow cap"));
        Assert.Equal("bag_axe bag_bow bag_cap bag_child_0 bag_child_1 bag_child_2", string.Join(' ', places.Keys));
        Show(ParseThings("axe cap"));
        Assert.Same(List.Transform.Children[1], places["bag_cap"]);
        Show(ParseThings("axe"));
        Assert.Equal(["bag_axe", "bag_child_0"], places.Keys);
        List.ClearTransform();
        Assert.Empty(places);
    }

    [Fact]
    public void A_complete_list_is_announced_even_if_a_listener_fails()
    {
        OpenList("is='Column LayoutChangeTracker' item='Line' forceRebuildLayout='yes'");
        var events = new List<string>();
        List.OnObjectAdded += (_, _) => throw new InvalidOperationException();
        GetPart<LayoutChangeTracker>("list").LayoutChanged += () => events.Add("layout");
        Fixture.GetService<UIMessenger>().Subscribe("PrefabsDataViewUpdated_list", _ => events.Add("message"));

        Assert.Equal("a b", Show(ParseThings("a b")));
        Assert.Equal(["message", "layout"], events);
        Assert.Equal(2, Fixture.Faults.Count);
        Fixture.Faults.Clear();
    }

    // ---- variants ----

    const string CountIsAbove9 =
        """{ MemberNames: ["Count"], ValueType: "Int", CompareCondition: "Greater", CompareValue: "9" }""";
    const string NameIsNotDust =
        """{ MemberNames: ["Name"], ValueType: 2, CompareCondition: 2, CompareValue: "dust" }""";
    const string DayIsAfterThursday =
        """{ MemberNames: ["Day"], ValueType: "Enum", CompareCondition: "Greater", CompareValue: "System.DayOfWeek.thursday" }""";
    const string PartIsGem =
        """{ MemberNames: ["Part", "Name"], ValueType: "String", CompareCondition: "Equal", CompareValue: "gem" }""";

    /// <summary>Sets the variants of things. Each needs all of its conditions.</summary>
    void SetVariants(string defaultName, params (string Name, string[] Conditions)[] variants)
    {
        var list = variants.Select(variant =>
            variant.Conditions.Length == 0
                ? $$"""{ Name: "{{variant.Name}}" }"""
                : $$"""{ Name: "{{variant.Name}}", CompareData: [{{string.Join(',', variant.Conditions)}}] }"""
        );
        Fixture.GetService<SpecialReactiveProperty<List<TypeEntry>>>().Value = Json.Read<List<TypeEntry>>(
            $$"""
            [
              { TypeName: "Korvo.Gone" },
              {
                TypeName: "{{typeof(Thing).AssemblyQualifiedName}}",
                DefaultName: "{{defaultName}}",
                VariantList: [{{string.Join(',', list)}}]
              }
            ]
            """
        );
    }

    [Fact]
    public void Conditions_distinguish_the_variants_of_a_class()
    {
        OpenWindow("");
        var controller = Fixture.GetService<PrefabCollectionController>();
        var few = new Thing("a", Count: 9);
        var many = new Thing("a", Count: 10, DayOfWeek.Friday);
        var muchDust = new Thing("dust", Count: 10, DayOfWeek.Friday);
        var withGem = new Thing("a", Part: new("gem"));
        var rune = new Rune("a");
        object[] all = [few, many, muchDust, withGem, rune];
        Assert.Equal(["Thing", "Thing", "Thing", "Thing", "Rune"], all.Select(controller.GetClassName));
        Assert.Equal([0, 0, 0, 0, 0], all.Select(controller.GetVariantIndex));

        // The first variant whose conditions are all met is chosen. One without conditions is never chosen.
        SetVariants(
            defaultName: "Plain",
            ("Unused", []),
            ("ManyButNoDust", [CountIsAbove9, NameIsNotDust]),
            ("AfterThursday", [DayIsAfterThursday]),
            ("WithGem", [PartIsGem])
        );
        AssertVariant("Plain", 0, few);
        AssertVariant("ManyButNoDust", 2, many);
        AssertVariant("AfterThursday", 3, muchDust);
        AssertVariant("WithGem", 4, withGem);
        AssertVariant("Rune", 0, rune); // These variants are only for things.

        void AssertVariant(string name, int number, object item)
        {
            Assert.Equal(name, controller.GetClassName(item));
            Assert.Equal(number, controller.GetVariantIndex(item));
        }
    }

    /// <summary>Shows a thing that changes, so that two rules match: first "ManyButNoDust", then "AfterThursday".</summary>
    string ShowThingThatChangesItsVariant(string settings)
    {
        // "Line" shows the name, and "Fancy" adds stars.
        OpenList("is='Column' " + settings);
        SetVariants(
            defaultName: "Plain",
            ("ManyButNoDust", [CountIsAbove9, NameIsNotDust]),
            ("AfterThursday", [DayIsAfterThursday])
        );
        Assert.Equal("a", Show(new Thing("a")));
        return Show(new Thing("a", Count: 10, DayOfWeek.Friday));
    }

    [Theory]
    [InlineData("Thing:Line ManyButNoDust:Fancy")]
    [InlineData("Thing:Gap Thing:Line ManyButNoDust:Fancy")] // Of two templates for a class, the last one counts.
    public void An_item_that_changes_its_variant_gets_the_matching_template(string templates) =>
        Assert.Equal("*a*", ShowThingThatChangesItsVariant($"items='{templates}'"));

    [Fact]
    public void If_a_variant_has_no_template_its_item_keeps_that_of_its_class() =>
        Assert.Equal("a", ShowThingThatChangesItsVariant("items='Thing:Line AfterThursday:Fancy'"));

    [Fact]
    public void A_list_can_skip_variants_without_a_template() =>
        Assert.Equal(
            "*a*",
            ShowThingThatChangesItsVariant("items='Thing:Line AfterThursday:Fancy' useComplexDataTypeAlgorithm='yes'")
        );

    [Fact]
    public void An_item_that_matches_no_rule_gets_the_last_template_for_its_class()
    {
        OpenList("is='Column' items='Thing:Gap Thing:Line'");
        SetVariants(defaultName: "Plain", ("WithGem", [PartIsGem]));
        Assert.Equal("a", Show(new Thing("a"))); // "Gap" would show a dash.
    }
}
