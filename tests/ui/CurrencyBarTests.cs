/*
 * Tests which currencies the bar at the top of a screen lists, and how the purse and the ruby
 * question look in a started game. The list tests sign in, build a bar from the inline template
 * and send node messages by hand, then compare the ids in PlayerCurrencies as one string, in which
 * order matters. They also count the update messages, so a needless refresh fails as well. The
 * last two tests start the whole game instead and look at its real views.
 */
namespace Korvo.Tests.UI;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.UI;

[Collection(nameof(SingleClientCollection))]
public sealed class CurrencyBarTests : IDisposable
{
    /// <summary>
    /// The window's own list is "soft hard", and the item for the node Map replaces it with "food
    /// soft". The tests show the effect of the other two attributes: "food" takes over during the
    /// crafting lesson, and only the node with campaign="yes" follows the land.
    /// </summary>
    const string Bar = """
        <Object is="View CurrencyScreenWindow" currencies="soft hard" tutorial="food">
          <Set field="_nodeCurrencies"><Item node="Map" currencies="food soft" campaign="yes"/></Set>
        </Object>
        """;

    /// <summary>
    /// Town and Map both hold the view Bar, while Elsewhere does not, which makes it the case where
    /// the list must stay as it was.
    /// </summary>
    const string Graph = """
        screen Town
          views Bar
        screen Map
          views Other Bar
        screen Elsewhere
          views Other
        """;

    // The indexes of two lands. The map adds the currencies that the player can win there.
    const int LandWithHerbsAndOre = 1;
    const int LandWithoutCurrencies = 3;

    readonly ClientServerPair _pair = new();
    readonly NavGraph _graph = NavigationGraph.CreateReader().Read("Test.graph", Graph);

    public void Dispose() => _pair.Dispose();

    string ShownCurrencies =>
        string.Join(" ", _pair.GetService<PlayerCurrencies>().DynamicCurrencyList.Select(c => c.ItemId));

    /// <summary>
    /// Reads the list straight after sending, without running a frame, so the message has to be
    /// handled within Send.
    /// </summary>
    string EnterNode(string node)
    {
        Channel.Send(new EnterNodeMessage(true, null, (KorvoUIScreenNode)_graph.Find(node)));
        return ShownCurrencies;
    }

    void SetLand(int index) => _pair.GetService<CampaignStorage>().SetCurrentCampaign(index);

    /// <summary>How often the bar has reported that it shows other currencies.</summary>
    int _updates;

    /// <summary>
    /// Signing in comes first, and the subscription comes before the bar is created, so that
    /// _updates also counts a report made during its creation.
    /// </summary>
    void SignInAndCreateBar()
    {
        _pair.SignIn();
        _pair.GetService<UIMessenger>().Subscribe("CurrencyScreenSetUpdated", _ => _updates++);
        new TemplateLibrary(new ComponentTypes(typeof(BaseWindow).Assembly), _ => new("Bar.xml", Bar))
            .FindTemplate("Bar")
            .Instantiate(default);
    }

    [Fact]
    public void Each_screen_with_a_currency_bar_chooses_its_currencies()
    {
        SignInAndCreateBar();
        SetLand(LandWithoutCurrencies);
        Assert.Equal("soft hard", EnterNode("Town"));
        Assert.Equal("food soft", EnterNode("Map"));
        // One update for Town and one for Map.
        Assert.Equal(2, _updates);

        // This screen has no bar, so it changes nothing.
        Assert.Equal("food soft", EnterNode("Elsewhere"));
        Assert.Equal(2, _updates);
    }

    [Fact]
    public void The_map_also_shows_the_currencies_that_can_be_won_in_its_land()
    {
        SignInAndCreateBar();
        SetLand(LandWithHerbsAndOre);
        // The land's currencies come before the screen's own "food soft".
        Assert.Equal("herb ore food soft", EnterNode("Map"));
        SetLand(LandWithoutCurrencies);
        // The map is not entered again: changing the land is enough to refresh the list.
        Assert.Equal("food soft", ShownCurrencies);
        Assert.Equal(2, _updates);

        // The town does not depend on the land.
        Assert.Equal("soft hard", EnterNode("Town"));
        SetLand(LandWithHerbsAndOre);
        Assert.Equal("soft hard", ShownCurrencies);
        // Entering the map, changing its land and entering the town make three. The land change in
        // the town adds none.
        Assert.Equal(3, _updates);
    }

    void RequestCurrencies(params string[] currencies) =>
        _pair.GetService<GameMessenger>().RaiseEvent(new SetAdditionalCurrenciesSignal([.. currencies]));

    [Fact]
    public void A_window_can_add_currencies_to_those_of_the_screen()
    {
        SignInAndCreateBar();
        SetLand(LandWithoutCurrencies);
        Assert.Equal("food soft", EnterNode("Map"));

        RequestCurrencies("food", "wood");
        // Food is already shown, so only wood is new, and it goes in front.
        Assert.Equal("wood food soft", ShownCurrencies);
        Assert.Equal(2, _updates);
    }

    void BeginCraftingLesson() => _pair.GetService<Player>().AccountInfo.TutorialStep.Value = TutorialType.PreHard;

    [Fact]
    public void During_the_crafting_lesson_food_replaces_the_currencies_of_every_screen()
    {
        SignInAndCreateBar();
        BeginCraftingLesson();
        Assert.Equal("food", EnterNode("Town"));

        // A window can still add others, which the next screen also shows.
        RequestCurrencies("food", "wood");
        // Without the lesson the map would also list soft.
        Assert.Equal("wood food", EnterNode("Map"));
    }

    [Fact]
    public void Currencies_added_by_a_window_stay_when_the_crafting_lesson_begins()
    {
        SignInAndCreateBar();
        SetLand(LandWithoutCurrencies);
        EnterNode("Map");
        RequestCurrencies("food", "wood");
        BeginCraftingLesson();
        // The map is entered again before the list is read, so this does not check that the list
        // changes at the moment the lesson begins.
        Assert.Equal("wood food", EnterNode("Map"));
    }

    [Fact]
    public void The_town_shows_the_coins_rubies_and_food_of_a_new_player()
    {
        _pair.StartGame().Step(60);
        var bar = View.Find("CurrencyScreenView").Object;
        Assert.Equal(
            ["500", "50", "60"],
            bar.GetComponentsInChildren<Label>(includeInactive: false).Select(l => l.Text)
        );

        _pair.GetService<PlayerCurrencies>().GetCurrencyItem("hard").Count.Value = 1234;
        new Driver(_pair).CheckScreen("Town purse"); // A longer number also fits.
    }

    [Fact]
    public void Rubies_are_spent_only_after_the_player_has_confirmed_it()
    {
        // The view is found by the name of its class, so renaming the class also changes the name
        // searched for.
        const string Question = nameof(UseRubyTimeoutedPopupView);
        bool isSpent = false;
        _pair.StartGame().Step(60);
        _pair.GetService<TimeoutedPopupsHandler>().TryShowUseRubies(20, onOk: () => isSpent = true, onCancel: null);
        _pair.WaitUntil(() => View.Find(Question) is { IsVisible: true }, "the question").Step();
        new Driver(_pair).CheckScreen("Town ruby question");
        // Showing the question alone must not call onOk.
        Assert.False(isSpent);

        var question = View.Find(Question);
        question
            .Object.GetComponentsInChildren<Button>()
            .First(b => b.Object.GetComponentsInChildren<Label>().Any(l => l.Text == "Spend"))
            .Click();
        // Waits for the callback, which may therefore come some frames after the click.
        _pair.WaitUntil(() => isSpent, "the spending");
        Assert.True(question.IsHidden);
        Assert.True(View.Find("TownScreenView").IsVisible);
    }
}
