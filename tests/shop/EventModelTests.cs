namespace Korvo.Tests.Shop;

using Korvo.App;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.InGameEvents;
using Korvo.Game.Player;
using Korvo.PlatformEventService;

/// <summary>How the client stores timed events.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class EventModelTests : IDisposable
{
    readonly ClientServerPair _pair = new ClientServerPair(new InProcessServer()).SignIn();
    readonly List<string> _removed = [];

    public EventModelTests() => Events.OnInGameEventsRemoved += gone => _removed.Add(JoinIds(gone));

    public void Dispose() => _pair.Dispose();

    InGameEventsStorage Events => _pair.GetService<InGameEventsStorage>();

    static string JoinIds(IEnumerable<BaseInGameEvent> events) => string.Join(' ', events.Select(item => item.EventId));

    /// <summary>Reads events such as "a:5" or "f:0:look", with an id, a sort order and perhaps a visual id.</summary>
    static List<InGameEventDto> ParseEvents(string text) =>
        [
            .. text.Split(' ')
                .Select(word => word.Split(':'))
                .Select(x => new InGameEventDto
                {
                    EventId = x[0],
                    VisualId = x.ElementAtOrDefault(2),
                    SortOrder = int.Parse(x[1]),
                }),
        ];

    [Fact]
    public void The_first_four_events_of_the_server_are_visible_whatever_their_sort_order()
    {
        Events.UpdateEvents(ParseEvents("a:5 b:9 c:1 d:2 e:3"));
        Assert.Equal("b a e d c", JoinIds(Events.AllInGameEvents)); // By the numbers.
        Assert.Equal("b a d c", JoinIds(Events.AllInGameEvents.Where(item => item.IsVisible)));
    }

    [Fact]
    public void Ended_events_are_removed_even_if_they_are_shown_under_another_id()
    {
        // The server calls the third event "c", but it is shown as "look".
        Events.UpdateEvents(ParseEvents("a:3 b:2 c:1:look"));
        Assert.Equal("a b look", JoinIds(Events.AllInGameEvents));

        foreach (var ended in Events.AllInGameEvents.Where(item => item.EventId is "b" or "look").ToList())
            _pair.GetService<GameMessenger>().RaiseEvent(new EventEndedSignal { Event = ended });
        Events.UpdateEvents([]); // An update without events changes nothing.
        Assert.Equal("a", JoinIds(Events.AllInGameEvents));
        Assert.Equal(["b", "look"], _removed);
    }

    [Fact]
    public void A_new_list_of_battle_passes_replaces_the_old_one()
    {
        Events.UpdateEvents(ParseEvents("a:1"));
        Events.UpdateEvents(
            new LegacyBattlePassDTO { LegacyBattlePass = [new() { EventId = "x" }, new() { EventId = "y" }] }
        );
        Events.UpdateEvents(new LegacyBattlePassDTO { LegacyBattlePass = [new() { EventId = "y" }] });
        Assert.Equal("a y", JoinIds(Events.AllInGameEvents));
        Assert.Equal("x", _removed.Single());
    }

    [Theory, InlineData(DeviceLanguage.English, "12/24"), InlineData(DeviceLanguage.German, "24.12")]
    public void A_short_date_has_neither_a_year_nor_its_separator(DeviceLanguage language, string shown)
    {
        var noon = new DateTimeOffset(2030, 12, 24, 12, 0, 0, TimeSpan.Zero);
        Events.UpdateEvents([new() { EventId = "a", StartDate = noon.ToUnixTimeSeconds() }]);
        Localization.ChangeLanguage(language);
        Assert.Equal(shown, Events.AllInGameEvents.Single().DateData[0]);
    }

    [Fact]
    public void A_recurring_event_gets_its_new_end_date()
    {
        foreach (long end in new[] { 100, 200 })
        {
            Events.UpdateEvents([new() { EventId = "a", FinishDate = end }]);
            Events.UpdateEvents(
                new LegacyBattlePassDTO { LegacyBattlePass = [new() { EventId = "x", FinishDate = end }] }
            );
        }
        Assert.Equal([200, 200], Events.AllInGameEvents.Select(shown => shown.ServerData.FinishDate));
    }

    /// <summary>
    /// The game counts its starts for each offer. With a count of 2, the offer may open; with 9, it must.
    /// <paramref name="stored"/> contains the counts of the last start. In <paramref name="offers"/>, "a:2" is an offer
    /// whose count begins with 2 if none is stored.
    /// </summary>
    [Theory]
    [InlineData("", "a:2 b:2", "a")] // Only one offer opens at a time,
    [InlineData("", "a:2 b:9", "a b")] // unless another one must.
    [InlineData("", "a:0", "")] // The count begins with 0.
    [InlineData("a:1;", "a:0", "a")] // The stored 1 becomes 2.
    [InlineData("a:9;b:0;c:0;d:0;e:0;f:0;", "a:0", "")] // Only the last five offers are loaded, so a begins again.
    [InlineData("a:x;:;a", "a:2", "a")] // Malformed counts are ignored.
    public void Offers_open_automatically_at_the_configured_intervals(string stored, string offers, string opened)
    {
        var prefs = _pair.GetService<IPrefsStorageController>();
        prefs.SaveString("Offers", stored);
        var logic = new ShowOfferLogic(prefs, new(() => _pair.GetService<Player>()));
        logic.Initialize();

        // Each update of the events counts the offers again, but this is still the same start.
        var all = offers.Split(' ').Select(offer => offer.Split(':')).ToDictionary(x => x[0], x => int.Parse(x[1]));
        for (int i = 0; i < 3; i++)
            foreach (var (key, firstCount) in all)
                logic.IncrementOrAddOffer(key, firstCount);

        var shown = new List<string>();
        foreach (string key in all.Keys)
            if (logic.IsNeedShowOffer(key, allowAutoOpenCount: 2, forceAutoOpenCount: 9))
            {
                logic.OfferShowed(key);
                shown.Add(key);

                // No offer opens twice during the same start, whatever the limits.
                Assert.False(logic.IsNeedShowOffer(key, allowAutoOpenCount: 0, forceAutoOpenCount: 0));
            }
        Assert.Equal(opened, string.Join(' ', shown));
    }

    [Theory]
    [
        InlineData("x:100;y:-35.5", 100, -35.5f),
        InlineData("y:4", 0, 4),
        InlineData(" x:1;X:2;x:two", 0, 0),
        InlineData(null, 0, 0)
    ]
    public void Missing_or_malformed_banner_coordinates_are_read_as_zero(string text, float x, float y) =>
        Assert.Equal(new(x, y), RectLayoutHelper.ParseVector2(text));

    [Fact]
    public void Banner_colours_are_parsed_as_ARGB()
    {
        Assert.Equal(new Color(1, 0, 0, 128 / 255f), ColorParser.GetColorFromARGB("80FF0000"));
        Assert.Equal(Color.White, ColorParser.GetColorFromARGB("red"));
    }
}
