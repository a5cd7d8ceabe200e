namespace Korvo.Tests.UI;

using Korvo.Engine;
using Korvo.UI;

[Collection(nameof(SingleClientCollection))]
public sealed class ScrollFeedTests : ListFixture
{
    const float Width = 400;
    const float Height = 300;
    const float Padding = 20;
    const float Spacing = 10;

    /// <summary>The height that the feed assumes for a row until it has measured its text.</summary>
    const float AssumedRowHeight = 40;

    /// <summary>The upper edge of the first row at the start of the feed. Positions are those from its centre.</summary>
    const float FirstTop = Height / 2 - Padding;

    /// <summary>The lower edge of the last row at the end of the feed.</summary>
    const float LastBottom = -FirstTop;
    const float RowWidth = Width - 2 * Padding;

    void OpenFeed(string item = "Message") =>
        OpenList(
            $"<ScrollFeed item='{item}' height='{AssumedRowHeight}' spacing='{Spacing}' padding='{Padding}' rect='center {Width}x{Height}'/>",
            ("Message.xml", "<Column is='SubDataViewModel' fill='yes'><Label text='@Name' fontSize='30'/></Column>"),
            (
                "Pieces.xml",
                "<Object is='SubDataViewModel CustomLayoutElement' texts='text' pieces='head' paddings='5'>"
                    + "<Label name='text' text='@Name' rect='top 0 0 *x10'/><Object name='head' rect='bottom 0 0 *x30'/></Object>"
            )
        );

    /// <summary>Creates messages of different heights: the first has one line, the fourth has four, and so on.</summary>
    static List<Thing> CreateMessages(int count) => CreateMessages(count, [1, 2, 3, 4]);

    /// <param name="lines">The numbers of lines of the first messages. The others repeat them.</param>
    static List<Thing> CreateMessages(int count, int[] lines) =>
        [
            .. Enumerable
                .Range(0, count)
                .Select(i => new Thing(i + string.Concat(Enumerable.Repeat("\nmore", lines[i % lines.Length] - 1)))),
        ];

    GridCarouselDataView List => GetPart<GridCarouselDataView>("list");

    Rect GetElementRect(int index) => List.GetElement(index).Rect.GetBoundsIn(ScrollView.Transform);

    /// <summary>Sets the scroll position of the player's last visit; null if there was none.</summary>
    void SetRememberedPosition(float? position) =>
        List.SetScrollCorrectionMethod((content, view) => (position != null, position ?? content - view));

    [Theory]
    [InlineData("Message", 0)]
    [InlineData("Pieces", 40)] // The head is 30 high, with 5 above and below the text.
    public void Rows_are_as_high_as_their_content_even_after_it_changes(string item, float heightWithoutText)
    {
        OpenFeed(item);
        ShowThings(CreateMessages(50, lines: [1, 2, 3, 4]));
        AssertRowsFitTheirTexts();

        ShowThings(CreateMessages(50, lines: [3, 4, 1, 2]));
        AssertRowsFitTheirTexts();

        void AssertRowsFitTheirTexts()
        {
            // The feed is at its start.
            Assert.Equal(0, ScrollPosition);
            Assert.Equal(FirstTop, GetElementRect(0).Top);
            for (int i = 0; i < 8; i++)
            {
                Assert.Equal(Elements[i].GetHeight(RowWidth) + heightWithoutText, GetElementRect(i).Height);
                Assert.Equal(GetElementRect(i).Bottom - Spacing, GetElementRect(i + 1).Top);
            }
        }
    }

    [Fact]
    public void Rows_added_while_the_feed_is_hidden_are_measured_when_it_appears()
    {
        OpenFeed();
        List.Object.SetActive(false);
        ShowThings(CreateMessages(5));
        List.Object.SetActive(true);
        Fixture.Step(3);
        var row = GetElementRect(3);
        var rowBelow = GetElementRect(4);
        Assert.Equal(Elements[3].GetHeight(RowWidth), row.Height);
        Assert.Equal(Spacing, row.Bottom - rowBelow.Top);
    }

    [Fact]
    public void A_feed_told_to_ScrollToEnd_before_it_has_rows_loads_the_newest_first()
    {
        OpenFeed();
        List.ScrollToEnd();
        ShowThings(CreateMessages(100), frames: 4);
        Assert.StartsWith("load 99, add 99, load 98", TakeEvents());
        Assert.True(List.IsDataViewBusy);
        Assert.False(ScrollView.AcceptsInput);

        // The player can scroll again once the feed is at its end.
        Fixture.Step(30);
        Assert.Equal(LastBottom, MathF.Round(GetElementRect(99).Bottom));
        Assert.Equal(99, List.GetElementsInViewport().Last);
        Assert.True(ScrollView.AcceptsInput);
        Assert.True(List.IsPinnedToEnd);
    }

    [Fact]
    public void The_player_can_scroll_after_ScrollToEnd_and_ScrollToBegin()
    {
        OpenFeed();
        List.ScrollToEnd();
        ShowThings(CreateMessages(100));

        // The feed is at its end already.
        List.ScrollToEnd();
        Fixture.Step(30);
        Assert.True(ScrollView.AcceptsInput);

        List.ScrollToBegin();
        Fixture.Step(30);
        Assert.Equal(FirstTop, MathF.Round(GetElementRect(0).Top));
        Assert.True(ScrollView.AcceptsInput);
    }

    [Fact]
    public void A_dragged_row_stays_under_the_pointer_while_rows_above_are_measured()
    {
        OpenFeed();
        List.ScrollToEnd();
        ShowThings(CreateMessages(100));

        // At the end, all rows are measured already. So a first drag moves to rows that are not.
        DragAndStop(new(0, -20), frames: 80);

        int row = List.GetElementsInViewport().First;
        float top = GetElementRect(row).Top;
        float length = ScrollView.Content.Height;
        const int distance = 310;
        DragFromCenter(new(0, -10), frames: distance / 10);
        Assert.NotEqual(length, ScrollView.Content.Height); // Rows were measured during the drag.
        Assert.Equal(top - (distance - UiInput.DragThreshold), GetElementRect(row).Top, 0.1);
    }

    [Theory]
    [InlineData(100, 0f, 0)]
    [InlineData(100, null, 99)] // Nothing is remembered.
    [InlineData(2, null, 0)] // Everything fits.
    public void The_feed_opens_at_the_remembered_position_or_at_its_end(
        int count,
        float? rememberedPosition,
        int visibleRow
    )
    {
        OpenFeed();
        SetRememberedPosition(rememberedPosition);
        ShowThings(CreateMessages(count));
        Assert.True(GetElementRect(visibleRow).Overlaps(ScrollView.VisibleRect.LocalRect));
        Assert.True(ScrollView.AcceptsInput); // The player cannot scroll until the feed has reached its position.
    }

    [Theory]
    [InlineData(true, 0)]
    [InlineData(false, 99)]
    public void Replacing_the_messages_cancels_a_running_scroll(bool isStartRemembered, int visibleRow)
    {
        OpenFeed();
        var before = CreateMessages(100);
        ShowThings(before);
        List.ScrollToElement(before[50], 50, isInstant: false);
        Fixture.Step(2);

        // The new messages open at the start or at the end. The old scroll would lead to the middle.
        SetRememberedPosition(isStartRemembered ? 0 : null);
        ShowThings(CreateMessages(100));
        Fixture.Step(60);
        Assert.True(GetElementRect(visibleRow).Overlaps(ScrollView.VisibleRect.LocalRect));
        Assert.True(ScrollView.AcceptsInput);
    }

    /// <summary>Scroll positions are fractions of the hidden height. Here that is 0, so they are undefined.</summary>
    [Fact]
    public void A_feed_that_just_fits_the_view_shows_its_start()
    {
        // The feed chooses its position before it measures the rows. At that moment, it is exactly as high as the view.
        const float heightOfTwoRows = Padding + AssumedRowHeight + Spacing + AssumedRowHeight + Padding;
        OpenFeed();
        ScrollView.Object.Rect.SizeDelta = new(Width, heightOfTwoRows);

        SetRememberedPosition(0);
        ShowThings(CreateMessages(2));
        Assert.Equal(0, ScrollPosition);
    }
}
