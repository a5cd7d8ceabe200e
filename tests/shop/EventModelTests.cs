/*
 * Checks how the client stores timed events, when it opens offers, and how it reads dates, banner
 * positions and colours. Each test has its own signed-in client and in-process server, since xunit
 * creates the class anew for each test and disposes it afterwards. The storage tests pass lists to
 * UpdateEvents and compare the joined ids, while _removed collects what the storage reports as
 * gone. The offer tests go through StartGameWith, which plays one start of the game; between
 * starts, the counts live in the preference "Offers".
 */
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
    /// <summary>
    /// Holds one entry for each report, not for each event: a report of x and y together would add
    /// the single entry "x y".
    /// </summary>
    readonly List<string> _removed = [];

    /// <summary>
    /// Field initialisers run before this body, so the pair is already signed in when the handler
    /// is attached.
    /// </summary>
    public EventModelTests() => Events.OnInGameEventsRemoved += gone => _removed.Add(JoinIds(gone));

    public void Dispose() => _pair.Dispose();

    InGameEventsStorage Events => _pair.GetService<InGameEventsStorage>();

    static string JoinIds(IEnumerable<BaseInGameEvent> events) => string.Join(' ', events.Select(item => item.EventId));

    /// <summary>Reads events such as "a:5", with an id and a sort order.</summary>
    static List<InGameEventDto> ParseEvents(string text) =>
        [
            .. text.Split(' ')
                .Select(word => word.Split(':'))
                .Select(x => new InGameEventDto { EventId = x[0], SortOrder = int.Parse(x[1]) }),
        ];

    [Fact]
    public void The_first_four_events_of_the_server_are_visible_whatever_their_sort_order()
    {
        Events.UpdateEvents(ParseEvents("a:5 b:9 c:1 d:2 e:3 f:0"));
        Assert.Equal("b a e d c f", JoinIds(Events.AllInGameEvents)); // By the numbers.
        // The event e ranks third with its 3 but came fifth in the list, so it stays hidden. The
        // first four, a to d, keep their sorted order, highest number first.
        Assert.Equal("b a d c", JoinIds(Events.AllInGameEvents.Where(item => item.IsVisible)));
    }

    [Fact]
    public void Ended_events_are_removed_even_if_they_are_shown_under_another_id()
    {
        // The client shows the last event under its visual id.
        Events.UpdateEvents([.. ParseEvents("a:5 b:9 c:7"), new() { EventId = "d", VisualId = "look" }]);
        // The event d sets no sort order and lands behind a with its 5.
        Assert.Equal("b c a look", JoinIds(Events.AllInGameEvents));

        End("b");
        End("look");
        Assert.Equal("c a", JoinIds(Events.AllInGameEvents));
        // The removal is reported under the shown id "look"; "d" does not appear.
        Assert.Equal(["b", "look"], _removed);

        // Ends an event as the game does, by a signal that carries the stored object. Single
        // throws if the shown id is missing or occurs twice, so a wrong id fails here and not in a
        // later check.
        void End(string shownId)
        {
            var ended = Events.AllInGameEvents.Single(item => item.EventId == shownId);
            _pair.GetService<GameMessenger>().RaiseEvent(new EventEndedSignal { Event = ended });
        }
    }

    [Fact]
    public void An_update_without_events_changes_nothing()
    {
        Events.UpdateEvents(ParseEvents("a:5 b:9"));
        // An empty list does not mean that all events are over: a and b stay, and no removal is
        // reported.
        Events.UpdateEvents([]);
        Assert.Equal("b a", JoinIds(Events.AllInGameEvents));
        Assert.Empty(_removed);
    }

    [Fact]
    public void A_new_list_of_battle_passes_replaces_the_old_one()
    {
        Events.UpdateEvents(ParseEvents("a:1"));
        Events.UpdateEvents(
            new LegacyBattlePassDTO { LegacyBattlePass = [new() { EventId = "x" }, new() { EventId = "y" }] }
        );
        // The new list lacks x, so x goes and is reported. The pass y is in both lists and stays
        // without a report, and a is untouched because it came as an ordinary event, not as a
        // pass.
        Events.UpdateEvents(new LegacyBattlePassDTO { LegacyBattlePass = [new() { EventId = "y" }] });
        Assert.Equal("a y", JoinIds(Events.AllInGameEvents));
        Assert.Equal("x", _removed.Single());
    }

    /// <summary>The ids of a new list are compared with those under which the events are shown.</summary>
    [Fact]
    public void An_event_with_another_visual_id_is_reported_as_removed_but_stays()
    {
        var shown = new InGameEventDto { EventId = "a", VisualId = "look" };
        var pass = new LegacyBattlePassSpecialEvent { EventId = "x", VisualId = "pass look" };
        // The first round stores both events. In the second, the new ids "a" and "x" are compared
        // with the shown "look" and "pass look", match neither, and so both are reported although
        // the events are still there.
        for (int update = 0; update < 2; update++)
        {
            Events.UpdateEvents([shown]);
            Events.UpdateEvents(new LegacyBattlePassDTO { LegacyBattlePass = [pass] });
        }
        // Two ids, not three: "pass look" contains a space itself.
        Assert.Equal("look pass look", JoinIds(Events.AllInGameEvents));
        Assert.Equal(["look", "pass look"], _removed);
    }

    [Theory, InlineData(DeviceLanguage.English, "12/24"), InlineData(DeviceLanguage.German, "24.12")]
    public void A_short_date_has_neither_a_year_nor_its_separator(DeviceLanguage language, string shown)
    {
        // At noon UTC the day is still the 24th for any offset from twelve hours behind to just
        // under twelve ahead, so a conversion to local time there does not shift the expected
        // date.
        var noon = new DateTimeOffset(2030, 12, 24, 12, 0, 0, TimeSpan.Zero);
        Events.UpdateEvents([new() { EventId = "a", StartDate = noon.ToUnixTimeSeconds() }]);
        // The language changes after the event is stored, so the date must follow the language in
        // force when it is read.
        Localization.ChangeLanguage(language);
        Assert.Equal(shown, Events.AllInGameEvents.Single().DateData[0]);
    }

    [Fact]
    public void A_recurring_event_gets_its_new_end_date()
    {
        // The second round sends the same ids with a later end, which must overwrite the stored
        // one. The result has one value for each of a and x; duplicates would give more than two.
        foreach (long end in new[] { 100, 200 })
        {
            Events.UpdateEvents([new() { EventId = "a", FinishDate = end }]);
            Events.UpdateEvents(
                new LegacyBattlePassDTO { LegacyBattlePass = [new() { EventId = "x", FinishDate = end }] }
            );
        }
        Assert.Equal([200, 200], Events.AllInGameEvents.Select(shown => shown.ServerData.FinishDate));
    }

    const int StartsUntilAllowed = 2; // An offer may open when it has waited for so many starts of the game,
    const int StartsUntilForced = 9; // and must open after so many.

    [Fact]
    public void An_offer_opens_whenever_it_has_waited_for_two_starts_of_the_game()
    {
        Assert.Empty(StartGameWith(Offer("a"))); // A new offer has not waited yet.
        Assert.Empty(StartGameWith(Offer("a")));
        // The count runs 0, 1, 2 over three starts and reaches the limit here. Opening sets it
        // back to 0, so the next start gives 1 and the one after it 2 again.
        Assert.Equal(["a"], StartGameWith(Offer("a")));
        Assert.Empty(StartGameWith(Offer("a")));
        Assert.Equal(["a"], StartGameWith(Offer("a")));
    }

    [Fact]
    public void Only_one_of_two_waiting_offers_opens_at_a_start()
    {
        var first = Offer("first", hasWaited: StartsUntilAllowed);
        var second = Offer("second", hasWaited: StartsUntilAllowed);
        // Both offers have reached 2, but once the first has opened, the second is held back
        // because it is still below the forced limit of 9.
        Assert.Equal(["first"], StartGameWith(first, second));
    }

    [Fact]
    public void An_offer_that_has_waited_too_long_opens_even_after_another_one()
    {
        var first = Offer("first", hasWaited: StartsUntilAllowed);
        var second = Offer("second", hasWaited: StartsUntilForced);
        // With 9 the second offer reaches the forced limit, which outweighs the popup opened
        // before it.
        Assert.Equal(["first", "second"], StartGameWith(first, second));
    }

    /// <summary>The game stores how many starts each offer has waited for.</summary>
    [Fact]
    public void Only_the_last_five_stored_offers_are_loaded()
    {
        Prefs.SaveString("Offers", "old:9;b:0;c:0;d:0;e:0;");
        Assert.Equal(["old"], StartGameWith(Offer("old")));

        // A sixth entry pushes "old" out of the last five. It then starts from 0 instead of 9 and
        // stays below the limit of 2.
        Prefs.SaveString("Offers", "old:9;b:0;c:0;d:0;e:0;f:0;");
        Assert.Empty(StartGameWith(Offer("old"))); // Its count begins again.
    }

    [Fact]
    public void Each_start_reverses_the_stored_offers_and_adds_new_ones_at_the_end()
    {
        Prefs.SaveString("Offers", "a:0;b:0;c:0;d:0;e:0;f:0;");
        StartGameWith(Offer("new"), Offer("d"));
        // Loading drops a, the first of six. The other five are written back in reverse, d rises
        // from 0 to 1, and "new" follows with 0. The limit of five applies to loading, not to
        // saving, so six entries are stored.
        Assert.Equal("f:0;e:0;d:1;c:0;b:0;new:0;", Prefs.GetString("Offers"));
    }

    [Fact]
    public void Malformed_stored_offers_are_ignored()
    {
        Prefs.SaveString("Offers", "a:x;:;a"); // "x" is no number.
        // Had one of the broken entries been taken as a count of 0 for a, this start would raise
        // it to 1 and the offer would stay shut. It opens because its own first count of 2 is
        // used.
        Assert.Equal(["a"], StartGameWith(Offer("a", hasWaited: StartsUntilAllowed)));
    }

    [Fact]
    public void No_offer_opens_twice_during_the_same_start()
    {
        var logic = new ShowOfferLogic(Prefs, new(() => _pair.GetService<Player>()));
        logic.IncrementOrAddOffer("a", startCounter: 0);
        // A count of 0 meets even the forced limit here. The refusal below therefore shows that an
        // offer opened at this start is not forced open again, unlike a second offer that has
        // waited too long.
        Assert.True(IsDue());

        logic.OfferShowed("a");
        Assert.False(IsDue());

        // This offer needs no waiting, so only an earlier popup can prevent it from opening.
        bool IsDue() => logic.IsNeedShowOffer("a", allowAutoOpenCount: 0, forceAutoOpenCount: 0);
    }

    IPrefsStorageController Prefs => _pair.GetService<IPrefsStorageController>();

    /// <param name="hasWaited">How many starts the offer has waited for, if the game has stored nothing else.</param>
    static (string Key, int FirstCount) Offer(string key, int hasWaited = 0) => (key, hasWaited);

    /// <summary>Starts the game, and returns the offers that open.</summary>
    List<string> StartGameWith(params (string Key, int FirstCount)[] offers)
    {
        // A new object for each start remembers nothing of the one before, so earlier counts can
        // reach it only through Prefs.
        var logic = new ShowOfferLogic(Prefs, new(() => _pair.GetService<Player>()));
        logic.Initialize();

        // Called at each update of the events, but only the first call counts as a start.
        for (int update = 0; update < 3; update++)
            foreach (var (key, firstCount) in offers)
                logic.IncrementOrAddOffer(key, firstCount);

        var opened = new List<string>();
        foreach (var (key, _) in offers)
            if (logic.IsNeedShowOffer(key, StartsUntilAllowed, StartsUntilForced))
            {
                // Must be called before the next offer is asked about, because this report is what
                // holds back the later ones.
                logic.OfferShowed(key);
                opened.Add(key);
            }
        return opened;
    }

    /// <summary>
    /// A missing axis becomes 0, as in "y:4". In the third case the leading space, the capital X
    /// and the word "two" each spoil an entry, so keys must match exactly and numbers must parse.
    /// </summary>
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
        // The first pair of digits is alpha: 80 is 128 of 255, and FF, 00, 00 are red, green and
        // blue. Color takes alpha last. Text that is no such number gives white.
        Assert.Equal(new Color(1, 0, 0, 128 / 255f), ColorParser.GetColorFromARGB("80FF0000"));
        Assert.Equal(Color.White, ColorParser.GetColorFromARGB("red"));
    }
}
