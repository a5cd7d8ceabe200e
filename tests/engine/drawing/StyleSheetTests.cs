/*
 * Checks the language of the style sheets, from the text of a file to the layers that are painted.
 * Read parses a text under a fixed file name and computes its styles; mistakes do not throw but
 * are collected in Errors, with file and line. Further tests compute a style for a state, paint
 * one into a bitmap, and check the game's own theme. The last ones cover templates that name
 * unknown styles or pictures. Tests that need the theme's pictures or styles must call
 * UiTheme.Load first.
 */
namespace Korvo.Tests.Engine;

using Korvo.Engine;
using SkiaSharp;

[Collection(nameof(SingleClientCollection))]
public class StyleSheetTests
{
    static StyleSheet Read(string text)
    {
        var sheet = new StyleSheet();
        sheet.AddFile("a.style", text);
        // Computing comes before the caller looks at Errors, so the list covers both parsing and
        // computing.
        sheet.ComputeAllStyles();
        return sheet;
    }

    [Theory]
    [InlineData("style a\n  fill #12345", "a.style(2): \"#12345\" is not a colour")]
    [InlineData("style a\n  fill white/50", "a.style(2): \"white/50\" is not a colour")]
    [InlineData("style a\n  fill mix(white,black,35)", "a.style(2): \"mix(white,black,35)\" is not a colour")]
    [InlineData("colors\n  ink\n", "a.style(2): write NAME COLOUR")]
    [InlineData("colors\n  a b\n  b a\nstyle x\n  fill a", "a.style(5): \"a\" is not a colour")]
    [InlineData("style a\nstyle a", "a.style(2): duplicate style \"a\"")]
    [InlineData("style a : b", "a.style(1): there is no style \"b\"")]
    [InlineData("style a : a", "a.style(1): the style \"a\" is based on itself")]
    [InlineData("style a\n  fil white", "a.style(2): \"fil white\" is not a property")]
    [InlineData(
        "style a\n  fill white glow 3",
        "a.style(2): \"glow\" is not an option of a layer, or its number is missing or has the wrong unit"
    )]
    [InlineData(
        "style a\n  fill white blur",
        "a.style(2): \"blur\" is not an option of a layer, or its number is missing or has the wrong unit"
    )]
    [InlineData(
        "style a\n  fill white shrink 10% down 3",
        "a.style(2): \"down\" is not an option of a layer, or its number is missing or has the wrong unit"
    )]
    [InlineData(
        "style a\n  :hovered fill white",
        "a.style(2): \"hovered\" is not a state; use hover, pressed, disabled or chosen, with ! for not"
    )]
    [InlineData("  fill white", "a.style(1): there is no \"colors\" or \"style NAME\" above this line")]
    [InlineData(
        "fill white\n  round 5",
        "a.style(1): \"fill white\" does not start a block; write \"colors\" or \"style NAME\""
    )]
    public void A_mistake_is_reported_with_file_and_line(string text, string error) =>
        Assert.Equal([error], Read(text).Errors);

    [Fact]
    public void An_invalid_line_does_not_affect_the_rest_of_its_style()
    {
        // The bad line stands between two good ones, so the test notices if reading stops there or
        // if earlier lines are dropped.
        var look = Read("style a\n  round 5\n  nonsense\n  fill white").Find("a").GetComputedStyle(StyleState.Normal);
        Assert.Single(look.Layers);
        Assert.Equal(5, look.Corners[0].Value);
    }

    [Fact]
    public void A_style_overrides_the_colours_of_its_base_and_a_state_overrides_both()
    {
        // Names of colours are looked up after the styles are merged. The fill inherited from the
        // base therefore uses the tone of "red" and gives #FF0000. The tone that the base sets for
        // :disabled still wins over it, so "red" turns #999999 when disabled.
        var sheet = Read(
            """
            style base  tone #111111
              fill tone
              :disabled set tone #999999
              :hover fill white/50%
            style red : base  tone #FF0000
            """
        );
        Assert.Empty(sheet.Errors);
        SKColor GetColor(string style, StyleState state) =>
            sheet.Find(style).GetComputedStyle(state).Layers[0].Colors[0];
        Assert.Equal(new SKColor(0x11, 0x11, 0x11), GetColor("base", StyleState.Normal));
        Assert.Equal(SKColors.Red, GetColor("red", StyleState.Normal));
        Assert.Equal(new SKColor(0x99, 0x99, 0x99), GetColor("red", StyleState.Disabled));

        // When hovered, the style has a second layer.
        var hovered = sheet.Find("red").GetComputedStyle(StyleState.Hover);
        // 50% of 255 is 127.5, rounded up to 128. The layer of the state comes after the inherited
        // one, so it has index 1.
        Assert.Equal(new SKColor(255, 255, 255, 128), hovered.Layers[1].Colors[0]);
    }

    /// <summary>
    /// The edge satisfies x + y = 60. The last pixel checked, (28, 28), ends at (29, 29), where the
    /// sum is 58, so it lies wholly outside the box. A round corner with radius 60 would cross the
    /// diagonal at about 17.6 and colour the pixels after that.
    /// </summary>
    [Fact]
    public void Tiles_do_not_stick_out_of_a_pointed_box()
    {
        // The tile names a picture of the theme.
        UiTheme.Load();
        var style = Read("style a\n  pointed 60\n  tile image_not_found size 20").Find("a");
        using var picture = new SKBitmap(200, 120);
        using var canvas = new SKCanvas(picture);

        BoxPainter.Draw(canvas, SKRect.Create(200, 120), style.GetComputedStyle(StyleState.Normal), scale: 1);

        // Without this, a box that is not painted at all would pass the check of the corner.
        Assert.Contains(picture.Pixels, pixel => pixel.Alpha == 255);
        // The upper left edge runs from (0, 60) to (60, 0). A round corner would contain some of these pixels.
        for (int i = 0; i < 29; i++)
            Assert.Equal(0, picture.GetPixel(i, i).Alpha);
    }

    [Fact]
    public void The_games_styles_have_no_errors_and_use_only_existing_pictures()
    {
        UiTheme.Load();
        UiTheme.Styles.ComputeAllStyles();
        Assert.Empty(UiTheme.Styles.Errors);

        // Goes through each combination of style and state, since a picture may appear in one
        // state only. The query is evaluated anew by each assertion below.
        var usedPictures =
            from name in UiTheme.Styles.Names
            from state in Enumerable.Range(0, Style.StateCount)
            from layer in UiTheme.Styles.Find(name).GetComputedStyle((StyleState)state).Layers
            where layer.Picture != null
            select layer.Picture;
        // An empty list would make the next check meaningless.
        Assert.NotEmpty(usedPictures);
        Assert.Empty(usedPictures.Except(UiTheme.PictureNames));
    }

    [Fact]
    public void Every_picture_of_the_interface_can_be_read()
    {
        UiTheme.Load();
        // The placeholder has to be a picture of the theme itself.
        Assert.Contains(UiTheme.MissingPicture, UiTheme.PictureNames);

        // If a picture cannot be read, MissingPicture is returned instead.
        var unreadable = UiTheme.PictureNames.Where(name => UiTheme.GetPicture(name).Name != name);
        Assert.Empty(unreadable);
    }

    [Theory]
    [InlineData("<Box style='sliper'/>", "Test.xml:1: There is no style \"sliper\".")]
    [InlineData("<Image picture='svord'/>", "Test.xml:1: There is no picture \"svord\".")]
    public void Unknown_styles_and_pictures_in_a_template_are_reported(string text, string problem)
    {
        UiTheme.Load();
        // The library asks this function for the source of a template; null means that there is
        // none of that name.
        var library = new TemplateLibrary(new ComponentTypes(), name => name == "Test" ? new("Test.xml", text) : null);
        Assert.Equal(problem, Assert.Single(library.FindTemplate("Test").Problems).ToString());
    }

    [Fact]
    public void A_missing_picture_is_replaced_by_a_visible_placeholder()
    {
        UiTheme.Load();
        using var stage = new GameFixture();
        // This source answers to whatever name is asked for.
        var library = new TemplateLibrary(
            new ComponentTypes(),
            _ => new("Test.xml", "<Image picture='svord' gray='1'/>")
        );
        // The template is still instantiated, although its picture is unknown.
        var image = library.FindTemplate("Test").Instantiate(new(stage.Canvas.Transform)).GetComponent<Image>();
        Assert.Equal(UiTheme.MissingPicture, image.Sprite.Name);
        Assert.Equal(1, image.Gray); // The other attributes still apply.
    }
}
