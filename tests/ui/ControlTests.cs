/*
 * Builds one form from a template, draws it offscreen and operates it with simulated pointer and
 * key input. The constructor creates renderer, fixture and form for each test, and Dispose
 * releases them and then checks that no fault was recorded. Input and changed properties take
 * effect in layout and drawing when the fixture steps, so the helpers step before anything is
 * measured. Some tests read positions and control state, others read pixels of the saved picture.
 */
namespace Korvo.Tests.UI;

using System.Numerics;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Tests.Engine;
using SkiaSharp;

/// <summary>Drop-down list, text field, mesh graphic and effects in one form, used with the pointer.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class ControlTests : IDisposable
{
    /// <summary>
    /// The positions matter to the tests. The upper list sits in a scroll box only 100 high with a
    /// button right below, so its options must open beyond both. The lower one is close to the
    /// bottom edge. The map is 900 wide, so its mask ends 450 from the centre, while the way runs
    /// on to x = 700.
    /// </summary>
    const string Form = """
        <Box style="window" rect="center 1770x1000">
          <ScrollList rect="top-left 60 60 600x100" bar="no"><Choice name="upper" value="2" options="a b c d e f g h i j"/></ScrollList>
          <Button name="below" style="primary" rect="top-left 60 200 600x300"/>
          <Choice name="lower" options="English Русский 한국어" rect="bottom-left 60 60 600x75"/>
          <Field name="field" text="The Iron Company" rect="top-right 60 60 900x75"/>
          <Object name="map" is="RectMask" rect="right 60 0 900x500">
            <Object name="way" is="SplineContainer Way" color="F8DDB6" rect="center 0x0">
              <Set field="splines"><Item through="-400 -150, -200 100, 0 0, 200 -120, 700 200"/></Set>
            </Object>
          </Object>
          <Object name="safe" is="SafeArea">
            <ParticleSystem name="burst" burst="40" spread="420" drag="0.8" speed="0" startSize="42" endSize="30" color="FFD45E" rect="center 300 -330 0x0"/>
            <Image name="prize" picture="chest" rect="center 300 -330 180x180"/>
          </Object>
        </Box>
        """;

    /// <summary>A band along a spline, whose second half is paler.</summary>
    public sealed class Way : MeshGraphic
    {
        /// <summary>
        /// Null until a test sets it, and the band is then drawn in its plain colour.
        /// </summary>
        public Sprite Picture;
        public override Sprite mainTexture => Picture;

        /// <summary>
        /// Samples the spline at 25 points and joins neighbours with 24 quads. Adjacent quads
        /// compute their common edge from the same step, so the band has no gaps.
        /// </summary>
        protected override void OnPopulateMesh(VertexBuffer buffer)
        {
            const int steps = 24;
            var spline = GetComponent<SplineContainer>().Splines[0];
            // Turns the direction of the spline by 90 degrees and goes sideways from the curve.
            // For a direction of (1, 0) the normal is (0, 1), so a side of 24 lies 24 units above.
            // The cast to float is needed, because an integer division would give 0 for each step
            // before the last.
            Vector2 Edge(int step, float side)
            {
                var along = Vector2.Normalize(spline.EvaluateTangent((float)step / steps).AsVector2());
                return spline.EvaluatePosition((float)step / steps).AsVector2() + new Vector2(-along.Y, along.X) * side;
            }
            // The corners go around the quad, which keeps its edges from crossing. Quads 0 to 11
            // have the full colour, 12 to 23 half the opacity.
            for (int i = 0; i < steps; i++)
                buffer.AddQuad(
                    Edge(i, -24),
                    Edge(i, 24),
                    Edge(i + 1, 24),
                    Edge(i + 1, -24),
                    i < 12 ? Color : Color.WithAlpha(0.5f)
                );
        }
    }

    /// <summary>
    /// This size is repeated in ReportSize, in IsWayRed and in the test of the safe area. They must
    /// change together.
    /// </summary>
    readonly OffscreenUiRenderer _picture = new(1280, 720);
    readonly InterfaceFixture _fixture;
    readonly SceneObject _form;

    public ControlTests()
    {
        _fixture = new(SourceContent.Provider, _picture);
        // The styles must be loaded before the form is instantiated, because its window and button
        // refer to them by name.
        SourceContent.LoadStyles();
        Device.ReportSize(1280, 720);
        // The form comes from the constant and other widgets from their files. An unknown name
        // gives null instead of an exception.
        TemplateSource Find(string name)
        {
            string file = Path.Combine(SourceContent.Folder, "ui/widgets", name + ".xml");
            if (name == "Form")
                return new(name, Form);
            return File.Exists(file) ? new(name, File.ReadAllText(file)) : null;
        }
        // The second assembly is that of the tests, without which the template could not resolve
        // the class Way.
        var template = new TemplateLibrary(
            new(typeof(GameMessenger).Assembly, typeof(Way).Assembly),
            Find
        ).FindTemplate("Form");
        // A mistake in the template fails here with its description, before a test stumbles over a
        // missing part.
        Assert.Empty(template.Problems);
        _form = template.Instantiate(new(_fixture.Canvas.Transform));
        _fixture.Step(2);
    }

    public void Dispose()
    {
        // The insets are static and would otherwise shift the layout of later tests.
        Device.SafeAreaInsets = default;
        _fixture.Dispose();
        _picture.Dispose();
        // Checked last, because a failing assertion throws and would skip the releases above.
        Assert.Empty(_fixture.Faults);
    }

    /// <summary>
    /// The name may be a path such as "field/text", which reaches into the parts of a control.
    /// </summary>
    T GetPart<T>(string name)
        where T : class => _form.FindDescendant(name).GetComponent<T>();

    /// <summary>
    /// Presses and releases in the centre of the object without a step in between, then steps so
    /// that the control can react.
    /// </summary>
    void Click(string name)
    {
        PlayerInput.MovePointer(GameFixture.GetCenter(_form.FindDescendant(name)));
        PlayerInput.PressPointer();
        PlayerInput.ReleasePointer();
        _fixture.Step(2);
    }

    void SavePictureForPeople(string name) => TakePicture(name).Dispose();

    /// <summary>
    /// Steps first, so that the latest changes are in the picture, and reads the saved file back.
    /// The caller must dispose the bitmap.
    /// </summary>
    SKBitmap TakePicture(string name)
    {
        string file = Path.Combine(SourceContent.Pictures, "engine", name + ".png");
        _fixture.Step();
        _picture.Save(file);
        return SKBitmap.Decode(file);
    }

    [Fact]
    public void A_dropdown_opens_over_other_controls_and_closes_in_three_ways()
    {
        var upper = GetPart<Dropdown>("upper");
        // Collects the index of each newly chosen option. The form starts at index 2, which is
        // "c", and setting that start adds no entry.
        var values = new List<int>();
        upper.Changed += values.Add;
        Assert.Equal("c", upper.Caption.Text);

        // Choosing an option closes it.
        Click("upper");
        SavePictureForPeople("drop-down");
        Click("upper/e");
        Assert.False(upper.IsOpen);
        Assert.Equal("e", upper.Caption.Text);
        Assert.Equal([4], values);

        // So does Escape. An arrow key has chosen the next option before. Neither may affect anything else.
        Click("upper");
        // The key moves from "e" (4) to "f" (5) and reports it while the list is still open.
        // Escape then closes the list without going back to 4.
        PlayerInput.PressKey(Key.Down);
        PlayerInput.PressKey(Key.Escape);
        _fixture.Step();
        Assert.False(upper.IsOpen);
        Assert.Equal([4, 5], values);
        // The open list must use up both keys, or the same key press would also reach the rest of
        // the game.
        foreach (var key in new[] { Key.Down, Key.Escape })
        {
            Assert.False(PlayerInput.WasKeyPressed(key));
            Assert.False(PlayerInput.WasKeyPressedOrRepeated(key));
        }

        // So does a click on another control.
        Click("upper");
        // One click does both: it closes the upper list and opens the lower one.
        Click("lower");
        Assert.False(upper.IsOpen);
        Assert.True(GetPart<Dropdown>("lower").IsOpen);
        // There is no room below, so the list opens upwards.
        Assert.True(
            GameFixture.GetCenter(_form.FindDescendant("lower/English")).Y
                > GameFixture.GetCenter(_form.FindDescendant("lower")).Y
        );

        // The chosen option is gone, so the first one is chosen instead.
        upper.Options = ["only"];
        // Index 5 does not exist in a list of one, so the choice falls back to 0 and is reported
        // like any other change.
        Assert.Equal([4, 5, 0], values);
    }

    [Fact]
    public void A_dropdown_in_a_smaller_scale_opens_downwards_if_its_list_fits_there()
    {
        // At half the scale, the list needs only half the height on the screen and fits below the
        // control.
        _form.Rect.LocalScale = new(0.5f);
        var lower = GetPart<Dropdown>("lower");
        lower.Options = [.. GetPart<Dropdown>("upper").Options];

        Click("lower");

        // Screen coordinates grow upwards, so a smaller Y is further down. The height below is in
        // the list's own units, which is why the scale of 0.5 does not appear in it.
        Assert.True(GameFixture.GetCenter(lower.List.Object).Y < GameFixture.GetCenter(lower.Object).Y);
        Assert.Equal(lower.MaxRows * lower.RowHeight, lower.Scroll.VisibleRect.Height, 0.1f);
    }

    [Fact]
    public void A_dropdown_that_was_hidden_while_open_returns_closed()
    {
        Click("upper");
        Assert.True(GetPart<Dropdown>("upper").IsOpen);
        // There is no step between the two calls, so the list must close through the deactivation
        // or activation itself.
        _form.SetActive(false);
        _form.SetActive(true);
        Assert.False(GetPart<Dropdown>("upper").IsOpen);
    }

    [Fact]
    public void Dragging_selects_text_and_highlights_it()
    {
        const string Word = "Iron";
        var label = GetPart<Label>("field/text");
        // In "The Iron Company" the word starts at 4 and ends at 8. The caret at 8 stands after
        // its last letter.
        int start = label.Text.IndexOf(Word);
        int end = start + Word.Length;
        // Converts the caret's local X through world to screen coordinates, which the simulated
        // pointer uses.
        Vector2 GetCaretPoint(int character) =>
            UiSpace.ToScreen(label.Transform.ToWorld(new(label.GetCaretPosition(character).X, 0, 0)));

        PlayerInput.MovePointer(GetCaretPoint(start));
        PlayerInput.PressPointer();
        PlayerInput.MovePointer(GetCaretPoint(end));
        PlayerInput.ReleasePointer();
        _fixture.Step(30);
        SavePictureForPeople("selection");

        Assert.Equal(Word, GetPart<TextField>("field").SelectedText);

        // The middle of the highlight is the middle of the word.
        Assert.Equal(
            Vector2.Lerp(GetCaretPoint(start), GetCaretPoint(end), 0.5f).X,
            GameFixture.GetCenter(_form.FindDescendant("field/selection")).X,
            0.5f
        );
    }

    /// <summary>Whether the picture is red at a point of the way: 0 is its start, 1 its end.</summary>
    bool IsWayRed(SKBitmap picture, float t)
    {
        var way = GetPart<SplineContainer>("way");
        var point = UiSpace.ToScreen(way.Transform.ToWorld(way.Splines[0].EvaluatePosition(t)));
        // Rows of a bitmap count from the top, but screen coordinates from the bottom: a point at
        // Y = 700 is in row 20.
        var color = picture.GetPixel((int)point.X, 720 - (int)point.Y);
        // White has as much green as red and does not pass. The margin of 50 is small enough for
        // the paler half of the way.
        return color.Red > color.Green + 50;
    }

    [Fact]
    public void A_mesh_graphic_is_clipped_by_masks_but_not_by_its_own_rectangle()
    {
        GetPart<Way>("way").Color = new(1, 0, 0);
        using var picture = TakePicture("mesh graphic");

        // The rectangle of the way has no size. The way leaves the map, which is its mask, after 77 % of its length.
        const float edgeOfMap = 0.77f;
        // The second and third points lie 2 % before and after the edge of the mask. The first
        // shows that a rectangle without size does not hide the way.
        Assert.True(IsWayRed(picture, 0.05f));
        Assert.True(IsWayRed(picture, edgeOfMap - 0.02f));
        Assert.False(IsWayRed(picture, edgeOfMap + 0.02f));
    }

    [Fact]
    public void Each_quad_of_a_mesh_graphic_shows_the_whole_picture()
    {
        var way = GetPart<Way>("way");
        // White replaces the form's sandy colour, so that the red found below comes from the
        // picture.
        way.Color = Color.White;
        way.Picture = UiTheme.GetPicture("heart");
        using var picture = TakePicture("mesh graphic with a picture");

        // The third of the 24 quads is red in its middle, but not at its end.
        Assert.True(IsWayRed(picture, 2.5f / 24));
        Assert.False(IsWayRed(picture, 3f / 24));
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(5, true)]
    public void Effects_are_drawn_in_tree_order_unless_SortingOrder_is_set(int order, bool isInFront)
    {
        // In the tree, the prize comes after the burst.
        GetPart<Renderer>("burst").SortingOrder = order;
        // The draw order is read after a step, so that the new SortingOrder has been applied. A
        // higher index is drawn later and thus in front.
        _fixture.Step();
        Assert.Equal(
            isInFront,
            Canvas.GraphicsInDrawOrder.IndexOf(GetPart<Graphic>("burst"))
                > Canvas.GraphicsInDrawOrder.IndexOf(GetPart<Graphic>("prize"))
        );
    }

    [Fact]
    public void The_safe_area_avoids_a_notch()
    {
        const float Notch = 80;
        // The form normally has a fixed size in the centre. It must fill the screen for the safe
        // area to be measured against the screen's edges.
        _form.Rect.FillParent();
        Device.SafeAreaInsets = new(Notch, 0, 0, 0);
        _fixture.Step();
        Assert.Equal(new Rect(Notch, 0, 1280 - Notch, 720), GetPart<SafeArea>("safe").LastSafeArea);
        // The notch takes 80 from the left, so the centre moves from 640 to (80 + 1280) / 2 = 680.
        Assert.Equal((Notch + 1280) / 2, GameFixture.GetCenter(_form.FindDescendant("safe")).X, 0.01f);
    }
}
