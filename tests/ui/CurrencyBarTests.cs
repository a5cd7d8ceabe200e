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
    const string Bar = """
        <Object is="View CurrencyScreenWindow" currencies="soft hard" tutorial="food">
          <Set field="_nodeCurrencies"><Item node="Map" currencies="food soft" campaign="yes"/></Set>
        </Object>
        """;

    const string Graph = """
        screen Town
          views Bar
        screen Map
          views Other Bar
        screen Elsewhere
          views Other
        """;

    readonly ClientServerPair _pair = new();
    readonly NavGraph _graph = NavigationGraph.CreateReader().Read("Test.graph", Graph);

    public void Dispose() => _pair.Dispose();

    string ShownCurrencies =>
        string.Join(" ", _pair.GetService<PlayerCurrencies>().DynamicCurrencyList.Select(c => c.ItemId));

    string EnterNode(string node)
    {
        Channel.Send(new EnterNodeMessage(true, null, (KorvoUIScreenNode)_graph.Find(node)));
        return ShownCurrencies;
    }

    static void CreateBar() =>
        new TemplateLibrary(new ComponentTypes(typeof(BaseWindow).Assembly), _ => new("Bar.xml", Bar))
            .FindTemplate("Bar")
            .Instantiate(default);

    [Fact]
    public void Each_screen_shows_its_currencies_and_the_map_also_those_of_its_region()
    {
        _pair.SignIn();
        int updates = 0;
        _pair.GetService<UIMessenger>().Subscribe("CurrencyScreenSetUpdated", _ => updates++);
        var campaigns = _pair.GetService<CampaignStorage>();
        CreateBar();

        Assert.Equal("soft hard", EnterNode("Town"));
        campaigns.SetCurrentCampaign(1);
        Assert.Equal("soft hard", ShownCurrencies);

        // Herbs and ore can be won in the second land. The fourth one is only announced, so it has no battles.
        Assert.Equal("herb ore food soft", EnterNode("Map"));
        campaigns.SetCurrentCampaign(3);
        Assert.Equal("food soft", ShownCurrencies);
        Assert.Equal("food soft", EnterNode("Elsewhere")); // This screen has no bar.
        Assert.Equal(3, updates); // For the town, the map and its other land.

        // A window requests two more. The food is shown already.
        _pair.GetService<GameMessenger>().RaiseEvent(new SetAdditionalCurrenciesSignal(["food", "wood"]));
        Assert.Equal("wood food soft", ShownCurrencies);
        Assert.Equal(4, updates);

        // During this lesson, the food replaces the currencies of every screen. The wood stays, because a window has
        // requested it.
        _pair.GetService<Player>().AccountInfo.TutorialStep.Value = TutorialType.PreHard;
        Assert.Equal("wood food", EnterNode("Map"));
    }

    [Fact]
    public void The_town_shows_the_currencies_and_asks_before_spending_rubies()
    {
        _pair.StartGame().Step(60);
        var bar = View.Find("CurrencyScreenView").Object;
        Assert.Equal(
            ["500", "50", "60"], // the coins, rubies and food of a new player
            bar.GetComponentsInChildren<Label>(includeInactive: false).Select(l => l.Text)
        );
        _pair.GetService<PlayerCurrencies>().GetCurrencyItem("hard").Count.Value = 1234;
        new Driver(_pair).CheckScreen("Town purse");

        bool isSpent = false;
        _pair.GetService<TimeoutedPopupsHandler>().TryShowUseRubies(20, onOk: () => isSpent = true, onCancel: null);
        const string Question = nameof(UseRubyTimeoutedPopupView);
        _pair.WaitUntil(() => View.Find(Question) is { IsVisible: true }, "the question").Step();
        new Driver(_pair).CheckScreen("Town ruby question");

        var question = View.Find(Question);
        question
            .Object.GetComponentsInChildren<Button>()
            .First(b => b.Object.GetComponentsInChildren<Label>().Any(l => l.Text == "Spend"))
            .Click();
        _pair.WaitUntil(() => isSpent, "the spending");
        Assert.True(question.IsHidden);
        Assert.True(View.Find("TownScreenView").IsVisible);
    }
}
