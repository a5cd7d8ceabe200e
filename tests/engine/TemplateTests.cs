/*
 * Tests TemplateLibrary, which builds trees of scene objects from XML. The library asks for its
 * sources by name and gets them from the _files dictionary. Tests add helper templates there
 * first, and Build then stores the main text as "Test", clears the library and instantiates the
 * result under the canvas. Errors do not throw but are collected in the template's Problems.
 * WindowBase, ShopWindow and Price offer members of many kinds for attributes to set.
 */
namespace Korvo.Tests.Engine;

using System.Numerics;
using Korvo.Engine;

[Collection(nameof(SingleClientCollection))]
public sealed class TemplateTests : IDisposable
{
    readonly GameFixture _fixture = new();
    readonly Dictionary<string, string> _files = [];
    readonly TemplateLibrary _library;

    /// <summary>
    /// The dictionary is searched when the library asks, not now, so templates that a test adds
    /// later are found. An unknown name gives null. The name with ".xml" is what error messages
    /// show as the file.
    /// </summary>
    public TemplateTests() =>
        _library = new(
            new ComponentTypes(typeof(TemplateTests).Assembly),
            name => _files.TryGetValue(name, out string text) ? new($"{name}.xml", text) : null
        );

    public void Dispose() => _fixture.Dispose();

    SceneObject Build(string text)
    {
        _files["Test"] = text;
        // Makes the library forget what it has loaded, so that it reads the new text for "Test".
        _library.Clear();
        return _library.FindTemplate("Test").Instantiate(new(_fixture.Canvas.Transform));
    }

    SceneObject BuildWithoutProblems(string text)
    {
        var o = Build(text);
        // The template has to be built first, as its problems are checked after the instantiation.
        Assert.Empty(_library.FindTemplate("Test").Problems);
        return o;
    }

    public abstract class WindowBase : Component
    {
        /// <summary>
        /// Private, declared in a base class and assigned nowhere in code. The attribute "group"
        /// has to find it in spite of all this, and of the underscore.
        /// </summary>
        CanvasGroup _group;
        protected CanvasGroup Group => _group;
    }

    public sealed record Price(string Item, int Count)
    {
        Price()
            : this("", 0) { }
    }

    /// <summary>
    /// Each member needs another kind of conversion: references to several objects, a list of
    /// records, a list of calls, and margins. The event Closed and the method Close are private,
    /// and templates reach them all the same.
    /// </summary>
    public sealed class ShopWindow : WindowBase
    {
        public Button[] Buttons;
        public List<Price> Prices;
        public ActionList AfterwardsDo;
        public Margins Room;
        public string Bought = "";
        public CanvasGroup Seen;
        public CanvasGroup AtCreation;
        event Action Closed;

        /// <summary>
        /// Copies the group at the moment of creation. If attributes were applied only afterwards,
        /// AtCreation would stay null and the test would fail.
        /// </summary>
        protected override void Created()
        {
            Seen = Group;
            AtCreation = Group;
        }

        /// <summary>
        /// Appends, so that the text shows which handlers ran and in what order.
        /// </summary>
        public void Buy(string item) => Bought += item;

        /// <summary>
        /// Deactivates the object before it raises Closed, so handlers of the event must also run
        /// on an inactive window.
        /// </summary>
        void Close()
        {
            Object.SetActive(false);
            Closed?.Invoke();
        }
    }

    [Fact]
    public void A_child_with_a_position_keeps_it_even_if_its_parent_is_turned_into_a_row()
    {
        _files["Plate"] = """<Object><Children/><Object name="cross" rect="top-right 72x72"/></Object>""";

        // A row arranges its children, but the template has placed the cross in a corner.
        var plate = Build("""<Plate is="Row" rect="center 600x400"><Object size="*"/></Plate>""");
        // Arranges the row at once, without a frame.
        UiLayout.RebuildNow(plate.Rect);

        // So the other child gets the whole width.
        Assert.Equal([600, 72], plate.Rect.Children.Select(c => ((RectTransform)c).Width));
        var cross = plate.FindDescendant("cross").Rect.GetBoundsIn(plate.Transform);
        // The bounds are measured from the plate's centre. Its top right corner is at (300, 200),
        // so a cross of 72 begins at (228, 128).
        Assert.Equal(new Rect(600 / 2 - 72, 400 / 2 - 72, 72, 72), cross.Rounded());
    }

    [Fact]
    public void Attributes_set_fields_references_and_handlers_before_creation()
    {
        var o = Build(
            """
            <Object is="ShopWindow" buttons="buy list/second" group="content" room="1 2 3 4" afterwardsDo="Buy('c'); Close" closed="Buy('d')">
              <Set field="Prices"><Price item="iron" count="3"/><Price item="wood" count="2"/></Set>
              <Object name="content" rect="top-right 10 20 300x200"><Add is="CanvasGroup" alpha="0.5"/>
                <Object name="buy" is="Button" clicked="Buy('a')"/>
              </Object>
              <Row name="list" rect="left 5 50 100x*"><Object name="second" is="Button" clicked="Buy('b')" size="*x40"/></Row>
            </Object>
            """
        );
        // The window's attributes refer to objects that come later in the text, such as
        // "list/second", which is a path through the tree.
        var shop = o.GetComponent<ShopWindow>();
        Assert.Empty(_library.FindTemplate("Test").Problems);
        Assert.Equal(0.5f, shop.AtCreation.Alpha);
        Assert.Equal(new Margins(Left: 1, Top: 2, Right: 3, Bottom: 4), shop.Room);
        Assert.Equal([new("iron", 3), new("wood", 2)], shop.Prices);

        // The clicks append "a" and "b". AfterwardsDo then appends "c" and calls Close, which
        // hides the window and raises Closed, and this appends "d".
        foreach (var button in shop.Buttons)
            button.Click();
        shop.AfterwardsDo.Invoke();
        Assert.Equal("abcd", shop.Bought);
        Assert.False(o.ActiveSelf);

        var content = o.FindDescendant("content").Rect;
        Assert.Equal(Vector2.One, content.AnchorMin);
        // Offsets from a corner point inwards, so 10 and 20 from the top right become negative.
        Assert.Equal(new Vector2(-10, -20), content.AnchoredPosition);
        Assert.Equal(new Vector2(300, 200), content.Size);
        // The star takes the remaining height: 1080 less a margin of 50 at the top and at the
        // bottom, which is 980.
        Assert.Equal(new Vector2(100, 1080 - 2 * 50), o.FindDescendant("list").Rect.Size);

        // Close has hidden the window, so it is shown again for the row to be arranged in the next
        // frame. The star then gives "second" the row's whole width of 100.
        o.SetActive(true);
        _fixture.Step();
        Assert.Equal(new Vector2(100, 40), o.FindDescendant("list/second").Rect.Size);
    }

    /// <summary>
    /// One number applies to all sides. Two are the horizontal and the vertical margin, and four go
    /// left, top, right, bottom. Spaces and commas both separate them.
    /// </summary>
    [Theory]
    [InlineData("8", 8, 8, 8, 8)]
    [InlineData("8 16", 8, 16, 8, 16)]
    [InlineData("8,16", 8, 16, 8, 16)]
    [InlineData("1, 2, 3, 4", 1, 2, 3, 4)]
    public void Margins_are_one_two_or_four_numbers(string text, int left, int top, int right, int bottom) =>
        Assert.Equal(
            new Margins(Left: left, Top: top, Right: right, Bottom: bottom),
            BuildWithoutProblems($"<Object is='ShopWindow' room='{text}'/>").GetComponent<ShopWindow>().Room
        );

    [Fact]
    public void A_slider_can_get_its_value_before_its_range()
    {
        // The value comes first in the text, so it must not be cut to the range that holds before
        // max is applied.
        var slider = BuildWithoutProblems("<Object is='Slider' value='50' max='100'/>").GetComponent<Slider>();
        Assert.Equal(50, slider.Value);
    }

    [Fact]
    public void A_template_has_parameters_which_can_have_default_values()
    {
        // "title" has no default and becomes an empty text if it is left out, while "width" falls
        // back to 300. Parameters are also replaced in nested elements such as "head".
        _files["Plate"] = """
            <Object parameters="title, width=300" rect="center {width}x100" tag="{title}">
              <Object name="head" tag="{title}"/>
            </Object>
            """;
        var o = BuildWithoutProblems(
            """
            <Object>
              <Plate name="wide" title="Iron" width="500"/>
              <Plate name="default"/>
            </Object>
            """
        );
        var wide = o.FindDescendant("wide");
        Assert.Equal(500, wide.Rect.Width);
        Assert.Equal("Iron", wide.Tag);
        Assert.Equal("Iron", wide.FindDescendant("head").Tag);

        var byDefault = o.FindDescendant("default");
        Assert.Equal(300, byDefault.Rect.Width);
        Assert.Equal("", byDefault.Tag);
        Assert.Equal("", byDefault.FindDescendant("head").Tag);
    }

    [Fact]
    public void An_attribute_replaces_the_one_in_the_template()
    {
        _files["Plate"] = """<Object parameters="width=300" rect="center {width}x100"/>""";
        // The attribute of the element that uses the template wins over the one on the template's
        // root, so the size is 50x60 and the width parameter has no effect.
        var o = BuildWithoutProblems("""<Plate rect="center 50x60"/>""");
        Assert.Equal(new Vector2(50, 60), o.Rect.Size);
    }

    [Fact]
    public void An_element_is_left_out_if_the_parameter_for_it_is_no()
    {
        // One parameter serves twice: "no" leaves the button out, and any other text becomes its
        // name.
        _files["Plate"] = """<Object parameters="button=no"><Button name="{button}" if="{button}"/></Object>""";
        var o = BuildWithoutProblems(
            """
            <Object>
              <Plate name="fixed"/>
              <Plate name="closable" button="Close"/>
            </Object>
            """
        );
        // Without an attribute the default "no" applies, so the object has no children at all.
        Assert.Equal(0, o.FindDescendant("fixed").Transform.ChildCount);
        Assert.True(o.FindDescendant("closable/Close").GetComponent<Button>()); // Any other text counts as yes.
    }

    [Fact]
    public void Elements_inside_a_template_appear_where_it_has_Children()
    {
        _files["Plate"] = """<Object><Object name="frame"><Children/></Object></Object>""";
        // The sword is written directly inside Plate but ends up below "frame", where the Children
        // element stands.
        var o = BuildWithoutProblems("""<Plate><Object name="sword"/></Plate>""");
        Assert.True(o.FindDescendant("frame/sword"));
    }

    [Theory]
    [InlineData("<Object>\n<Lable/>\n</Object>", "Test.xml:2: There is no template, model or component \"Lable\".")]
    [InlineData("<Object is='Button'\n colour='red'/>", "Test.xml:2: There is no member \"colour\" in Button.")]
    [InlineData("<Object is='ShopWindow' group='nowhere'/>", "Test.xml:1: There is no object \"nowhere\".")]
    [InlineData(
        "<Object is='ShopWindow' group='x'><Object name='x'/></Object>",
        "Test.xml:1: \"x\" has no CanvasGroup."
    )]
    [InlineData("<Object is='Button' interactable='perhaps'/>", "Test.xml:1: \"perhaps\" should be yes or no.")]
    [InlineData(
        "<Object is='Button' clicked='Explode'/>",
        "Test.xml:1: There is no matching method \"Explode\" on this object or its parents."
    )]
    [InlineData("<Object is='ShopWindow' room='1 2 3'/>", "Test.xml:1: \"1 2 3\" should be 1, 2 or 4 numbers.")]
    [InlineData("<Object rect='somewhere 3'/>", "Test.xml:1: \"somewhere\" is not a number.")]
    [InlineData("<Object><Test2/></Object>", "Test2.xml:1: Duplicate object name \"a\".")]
    public void Template_errors_are_reported_with_file_and_line_and_the_rest_is_built(string text, string problem)
    {
        // Used only by the last case. Its error names Test2.xml, yet it is listed among the
        // problems of "Test", the template that was asked for.
        _files["Test2"] = "<Object><Object name='a'/><Object name='a'/></Object>";
        Assert.True(Build(text));
        // Exactly one problem is expected per case. For an attribute on a line of its own, the
        // number is the attribute's line and not that of the element's start.
        Assert.Equal(problem, Assert.Single(_library.FindTemplate("Test").Problems).ToString());
    }

    [Fact]
    public void A_template_with_invalid_XML_gives_an_empty_object_and_an_error()
    {
        var created = Build("<Object>\n<oops");

        Assert.Equal(0, created.Transform.ChildCount);
        // The text breaks off in its second line. Only the file and the line are checked, not the
        // wording.
        Assert.StartsWith("Test.xml:2: ", Assert.Single(_library.FindTemplate("Test").Problems).ToString());
    }

    [Fact]
    public void Templates_that_contain_each_other_are_an_error_but_no_endless_loop()
    {
        // Ring and Ring2 contain each other, while "Test" only uses them and is not part of the
        // circle. The circle must be reported once, and an object must still be returned.
        _files["Ring"] = "<Object><Ring2/></Object>";
        _files["Ring2"] = "<Object><Ring/></Object>";

        var created = Build("<Object><Ring/></Object>"); // under the name "Test"

        Assert.True(created != null);
        Assert.Contains("contains itself", Assert.Single(_library.FindTemplate("Test").Problems).Message);
    }
}
