/*
 * Drives the drag and drop of cards with a simulated pointer, in a real window drawn offscreen at
 * 1280x720. The constructor loads texts, styles and sample models and shows the window with its
 * two lists, "idle" and "forge". Tests press and move the pointer with DragCard, end the drag with
 * ReleaseCard, and then compare the names of the cards in each list. Cards are looked up by name
 * each time, since a drag can move them to another parent. Y grows upwards, so a negative Y lies
 * below the window.
 */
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
    // The names on the cards of the two lists, before a test moves one.
    static readonly string[] Idle = ["Ada", "Bram", "Cora", "Dain", "Edda", "Finn", "Gwen"];
    /// <summary>
    /// Both arrays are in alphabetical order because GetCardNames sorts its result. "Bram"
    /// therefore comes before "Hale" after a move.
    /// </summary>
    static readonly string[] Forge = ["Hale"];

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
        // The device has the size of the picture, so pointer positions and drawn positions agree.
        Device.ReportSize(1280, 720);
        View.RequestShow("SampleDrag");
        _window = _fixture.ShowTemplate("SampleDrag");
        // The window gets some frames to settle before a test reads positions from it.
        _fixture.Step(30);
    }

    public void Dispose()
    {
        _fixture.Dispose();
        _picture.Dispose();
        Korvo.Core.Localization.Reset();
        // The faults are checked last, so that a failure here cannot leave the texts or the window
        // behind for the next test.
        Assert.Empty(_fixture.Faults);
    }

    static string GetName(TwoDDragble card) => card.Object.FindDescendant("name").GetComponent<Label>().Text;

    SceneObject Area(string name) => _window.FindDescendant(name);

    /// <summary>
    /// Searches the whole window, so it also finds a card while it is being dragged. Single fails
    /// if the name is missing or appears twice.
    /// </summary>
    SceneObject FindCard(string name) =>
        _window
            .GetComponentsInChildren<TwoDDragble>(includeInactive: false)
            .Single(card => GetName(card) == name)
            .Object;

    /// <summary>
    /// The names are sorted, so tests check which cards a list has, but not their order.
    /// </summary>
    string[] GetCardNames(string area) =>
        [.. Area(area).GetComponentsInChildren<TwoDDragble>(includeInactive: false).Select(GetName).Order()];

    /// <summary>
    /// A list is lit while its "drop-border" is active, which shows that it would accept the
    /// dragged card.
    /// </summary>
    string LitLists =>
        string.Join(' ', new[] { "idle", "forge" }.Where(area => Area(area).FindDescendant("drop-border").ActiveSelf));
    ScrollView Scroll => Area("idle").GetComponentInChildren<ScrollView>();

    static Vector2 GetCenter(SceneObject o) => Engine.GameFixture.GetCenter(o);

    /// <summary>
    /// Leaves the pointer pressed at the last stop, so a test can look at the drag before it calls
    /// ReleaseCard.
    /// </summary>
    void DragCard(string card, params Vector2[] stops)
    {
        PlayerInput.MovePointer(GetCenter(FindCard(card)));
        PlayerInput.PressPointer();
        // The press gets a frame of its own while the pointer is still on the card.
        _fixture.Step();
        foreach (var stop in stops)
        {
            var from = PlayerInput.Pointer;
            // Each stop is reached in ten equal parts with a frame after each, so a way of 100
            // units makes 10 per frame.
            for (int i = 1; i <= 10; i++)
            {
                PlayerInput.MovePointer(Vector2.Lerp(from, stop, i / 10f));
                _fixture.Step();
            }
        }
    }

    /// <summary>Releases the pointer in a long frame: it has already moved on when the game notices.</summary>
    void ReleaseCard()
    {
        PlayerInput.ReleasePointer();
        // The pointer is in the lower left corner before the next frame runs. The drop must use
        // the place of the release, not this one.
        PlayerInput.MovePointer(default);
        _fixture.Step(60);
    }

    /// <summary>Saves what the window shows, for people to look at.</summary>
    void SavePicture(string file) =>
        _picture.Save(Path.Combine(SourceContent.Pictures, file), background: Color.Parse("6F8F5A"));

    /// <summary>In a long frame, the whole movement of the pointer arrives at once.</summary>
    [Fact]
    public void The_card_under_the_original_press_is_dragged_even_in_a_slow_frame()
    {
        PlayerInput.MovePointer(GetCenter(FindCard("Bram")));
        PlayerInput.PressPointer();
        // No frame runs between the press and the last movement, so the card stays in place during
        // the loop and the game gets all positions together.
        for (int i = 1; i <= 10; i++)
            PlayerInput.MovePointer(Vector2.Lerp(GetCenter(FindCard("Bram")), GetCenter(Area("forge")), i / 10f));
        _fixture.Step(10);
        ReleaseCard();
        Assert.Equal(["Bram", .. Forge], GetCardNames("forge"));
    }

    [Fact]
    public void A_card_can_be_dragged_within_a_single_frame()
    {
        PlayerInput.MovePointer(GetCenter(FindCard("Bram")));
        PlayerInput.PressPointer();
        PlayerInput.MovePointer(GetCenter(Area("forge")));
        // The first frame runs in here, so press, movement and release all reach the game
        // together.
        ReleaseCard();
        Assert.Equal(["Bram", .. Forge], GetCardNames("forge"));
    }

    [Fact]
    public void A_card_moves_to_the_list_where_it_is_dropped()
    {
        DragCard("Bram", GetCenter(Area("forge")));
        // Only the other list is lit, not the one that the card comes from.
        Assert.Equal("forge", LitLists);
        // The list must not scroll along while a card is held, and has to accept input again after
        // the drop.
        Assert.False(Scroll.AcceptsInput);
        Assert.True(Vector2.Distance(GetCenter(FindCard("Bram")), PlayerInput.Pointer) < 1);
        SavePicture("SampleDrag held.png");

        ReleaseCard();
        Assert.Equal(Idle.Except(["Bram"]), GetCardNames("idle"));
        Assert.Equal(["Bram", .. Forge], GetCardNames("forge"));
        Assert.Equal("", LitLists);
        Assert.True(Scroll.AcceptsInput);
        SavePicture("SampleDrag dropped.png");

        DragCard("Bram", GetCenter(Area("idle")));
        ReleaseCard();
        Assert.Equal(Idle, GetCardNames("idle"));
        Assert.Equal(Forge, GetCardNames("forge"));
    }

    [Theory]
    [InlineData("Bram", 640, -200)] // below the window
    [InlineData("Hale", 1500, 360)] // to the right of the window
    [InlineData("Bram", 20, 700)] // in a corner of the window
    [InlineData("Hale", 900, 200)] // on its own list
    public void A_card_that_is_not_dropped_on_another_list_returns_to_its_place(string card, int x, int y)
    {
        var home = GetCenter(FindCard(card));
        var besideLists = home with { X = 1200 }; // The card leaves its list first. Inside, a drag may only scroll it.
        DragCard(card, besideLists, new(x, y));
        Assert.Equal("", LitLists);
        // The card must really have left its place, or the check of its return below would prove
        // nothing.
        Assert.True(Vector2.Distance(home, GetCenter(FindCard(card))) > 50);

        ReleaseCard();
        Assert.Equal(Idle, GetCardNames("idle"));
        Assert.Equal(Forge, GetCardNames("forge"));
        Assert.True(Scroll.AcceptsInput);
        Assert.True(Vector2.Distance(home, GetCenter(FindCard(card))) < 1);
        // The controller must also have ended the drag, not only put the card back.
        Assert.False(_fixture.GetService<RaycastController>().IsDrag);
    }

    [Fact]
    public void Dragging_a_card_inside_its_list_scrolls_the_list()
    {
        var parent = FindCard("Edda").Transform.Parent;
        Assert.Equal(1, Scroll.NormalizedPosition.Y, 0.01f);

        DragCard("Edda", GetCenter(FindCard("Edda")) + new Vector2(0, 100));

        // The card has kept its parent, so the movement was taken as scrolling and not as a drag.
        Assert.Same(parent, FindCard("Edda").Transform.Parent);
        // The position is 1 at the top of the list and falls as the content is pulled up.
        Assert.True(Scroll.NormalizedPosition.Y < 0.7f);
    }

    [Fact]
    public void Destroying_a_dragged_card_leaves_the_lists_usable()
    {
        DragCard("Bram", GetCenter(Area("forge")));
        // The card disappears while the pointer still holds it. The release must then clear the
        // border and enable scrolling without it.
        FindCard("Bram").Destroy();
        ReleaseCard();
        Assert.Equal(Forge, GetCardNames("forge"));
        Assert.Equal("", LitLists);
        Assert.True(Scroll.AcceptsInput);
    }

    [Fact]
    public void A_card_from_outside_any_list_cannot_be_dropped_on_one()
    {
        var loose = FindCard("Hale");
        // Outside its list, the card has no list of origin. It can still be pressed and moved, but
        // "idle" must not take it.
        loose.Transform.SetParent(_window.Transform);
        loose.Rect.AnchoredPosition += new Vector2(0, 420); // It lies above both lists.
        DragCard("Hale", GetCenter(Area("idle")));
        ReleaseCard();
        Assert.Equal(Idle, GetCardNames("idle"));
    }
}
