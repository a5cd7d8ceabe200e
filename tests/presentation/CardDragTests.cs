namespace Korvo.Tests.Presentation;

using System.Numerics;
using Korvo.Engine;
using Korvo.GameInput.DragAndDrop;
using Korvo.GameInput.Raycast;
using Korvo.Tests.UI;

/// <summary>Drags cards from one list to another, in the sample window.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class CardDragTests : IDisposable
{
    const string Idle = "Ada Bram Cora Dain Edda Finn Gwen";
    const string Forge = "Hale";

    readonly OffscreenUiRenderer _picture = new(1280, 720);
    readonly InterfaceFixture _fixture;
    readonly SceneObject _window;

    public CardDragTests()
    {
        _fixture = new(
            SourceContent.Provider,
            _picture,
            SampleModels.ReadFile(Path.Combine(SourceContent.Folder, "ui/samples/models.json"))
        );
        SourceContent.LoadTexts("en");
        SourceContent.LoadStyles();
        Device.Resize(1280, 720);
        View.RequestShow("SampleDrag");
        _window = _fixture.ShowTemplate("SampleDrag");
        _fixture.Step(30);
    }

    public void Dispose()
    {
        _fixture.Dispose();
        _picture.Dispose();
        Korvo.Core.Localization.Reset();
        Assert.Empty(_fixture.Faults);
    }

    static string NameOn(TwoDDragble card) => card.Object.FindDescendant("name").GetComponent<Label>().Text;

    SceneObject Area(string name) => _window.FindDescendant(name);

    SceneObject Card(string name) =>
        _window
            .GetComponentsInChildren<TwoDDragble>(includeInactive: false)
            .Single(card => NameOn(card) == name)
            .Object;

    string CardsIn(string area) =>
        string.Join(
            ' ',
            Area(area).GetComponentsInChildren<TwoDDragble>(includeInactive: false).Select(NameOn).Order()
        );

    string Lit =>
        string.Join(' ', new[] { "idle", "forge" }.Where(area => Area(area).FindDescendant("drop-border").ActiveSelf));
    ScrollView Scroll => Area("idle").GetComponentInChildren<ScrollView>();

    static Vector2 Middle(SceneObject o) => Engine.GameFixture.GetCenter(o);

    void Hold(string card, params Vector2[] stops)
    {
        Device.MovePointer(Middle(Card(card)));
        Device.PressPointer();
        _fixture.Step();
        foreach (var stop in stops)
        {
            var from = Device.Pointer;
            for (int i = 1; i <= 10; i++)
            {
                Device.MovePointer(Vector2.Lerp(from, stop, i / 10f));
                _fixture.Step();
            }
        }
    }

    /// <summary>Releases the pointer in a long frame: it has already moved on when the game notices.</summary>
    void LetGo()
    {
        Device.ReleasePointer();
        Device.MovePointer(default);
        _fixture.Step(60);
    }

    /// <summary>In a long frame, the whole movement of the pointer arrives at once.</summary>
    [Fact]
    public void The_card_under_the_original_press_is_dragged_even_in_a_slow_frame()
    {
        Device.MovePointer(Middle(Card("Bram")));
        Device.PressPointer();
        for (int i = 1; i <= 10; i++)
            Device.MovePointer(Vector2.Lerp(Middle(Card("Bram")), Middle(Area("forge")), i / 10f));
        _fixture.Step(10);
        LetGo();
        Assert.Equal("Bram Hale", CardsIn("forge"));
    }

    [Fact]
    public void A_card_can_be_dragged_within_a_single_frame()
    {
        Device.MovePointer(Middle(Card("Bram")));
        Device.PressPointer();
        Device.MovePointer(Middle(Area("forge")));
        LetGo();
        Assert.Equal("Bram Hale", CardsIn("forge"));
    }

    [Fact]
    public void A_card_moves_to_the_list_where_it_is_dropped()
    {
        Hold("Bram", Middle(Area("forge")));
        Assert.Equal("forge", Lit);
        Assert.False(Scroll.AcceptsInput);
        Assert.True(Vector2.Distance(Middle(Card("Bram")), Device.Pointer) < 1);
        _picture.Save(Path.Combine(SourceContent.Pictures, "SampleDrag held.png"), Color.Parse("6F8F5A"));
        LetGo();
        Assert.Equal("Ada Cora Dain Edda Finn Gwen", CardsIn("idle"));
        Assert.Equal("Bram Hale", CardsIn("forge"));
        Assert.Equal("", Lit);
        Assert.True(Scroll.AcceptsInput);
        _picture.Save(Path.Combine(SourceContent.Pictures, "SampleDrag dropped.png"), Color.Parse("6F8F5A"));

        Hold("Bram", Middle(Area("idle")));
        LetGo();
        Assert.Equal(Idle, CardsIn("idle"));
        Assert.Equal(Forge, CardsIn("forge"));
    }

    [Theory]
    [InlineData("Bram", 640, -200)]
    [InlineData("Hale", 1500, 360)]
    [InlineData("Bram", 20, 700)]
    [InlineData("Hale", 900, 200)] // its own list
    public void A_card_dropped_anywhere_else_returns_to_its_place(string card, int x, int y)
    {
        var home = Middle(Card(card));
        Hold(card, home with { X = 1200 }, new(x, y));
        Assert.Equal("", Lit);
        Assert.True(Vector2.Distance(home, Middle(Card(card))) > 50);
        LetGo();
        Assert.Equal(Idle, CardsIn("idle"));
        Assert.Equal(Forge, CardsIn("forge"));
        Assert.True(Scroll.AcceptsInput);
        Assert.True(Vector2.Distance(home, Middle(Card(card))) < 1);
        Assert.False(_fixture.GetService<RaycastController>().IsDrag);
    }

    [Fact]
    public void Dragging_a_card_inside_its_list_scrolls_the_list()
    {
        var parent = Card("Edda").Transform.Parent;
        Hold("Edda", Middle(Card("Edda")) + new Vector2(0, 100));
        Assert.Same(parent, Card("Edda").Transform.Parent);
        Assert.True(Scroll.NormalizedPosition.Y < 0.7f);
    }

    [Fact]
    public void Destroying_a_dragged_card_leaves_the_lists_usable()
    {
        Hold("Bram", Middle(Area("forge")));
        Card("Bram").Destroy();
        LetGo();
        Assert.Equal(Forge, CardsIn("forge"));
        Assert.Equal("", Lit);
        Assert.True(Scroll.AcceptsInput);
    }

    [Fact]
    public void A_card_from_outside_any_list_cannot_be_dropped_on_one()
    {
        var loose = Card("Hale");
        loose.Transform.SetParent(_window.Transform);
        loose.Rect.AnchoredPosition += new Vector2(0, 420);
        Hold("Hale", Middle(Area("idle")));
        LetGo();
        Assert.Equal(Idle, CardsIn("idle"));
    }
}
