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

    [Fact]
    public void Each_screen_shows_its_currencies_and_the_map_those_of_its_region()
    {
        _pair.SignIn();
        int updates = 0;
        _pair.GetService<UIMessenger>().Subscribe("CurrencyScreenSetUpdated", _ => updates++);
        var campaigns = _pair.GetService<CampaignStorage>();
        new TemplateLibrary(new ComponentTypes(typeof(BaseWindow).Assembly), _ => new("Bar.xml", Bar))
            .FindTemplate("Bar")
            .Instantiate(default);

        Assert.Equal("soft hard", EnterNode("Town"));
        campaigns.SetCurrentCampaign(1);
        Assert.Equal("soft hard", ShownCurrencies);
        Assert.Equal("herb ore food soft", EnterNode("Map"));
        campaigns.SetCurrentCampaign(3);
        Assert.Equal("food soft", ShownCurrencies);
        Assert.Equal("food soft", EnterNode("Elsewhere"));

        _pair.GetService<GameMessenger>().RaiseEvent(new SetAdditionalCurrenciesSignal(["food", "wood"]));
        Assert.Equal("wood food soft", ShownCurrencies);
        Assert.Equal(4, updates);

        _pair.GetService<Player>().AccountInfo.TutorialStep.Value = TutorialType.PreHard;
        Assert.Equal("wood food", EnterNode("Map"));
    }

    [Fact]
    public void The_town_shows_the_currencies_and_asks_before_spending_rubies()
    {
        _pair.StartGame().Step(60);
        var bar = View.Find("CurrencyScreenView").Object;
        var rubies = _pair.GetService<PlayerCurrencies>().GetCurrencyItem("hard");
        Assert.Equal(
            ["500", "50", "60"],
            bar.GetComponentsInChildren<Label>(includeInactive: false).Select(l => l.Text)
        );
        rubies.Count.Value = 1234;
        new Driver(_pair).CheckScreen("Town purse");

        int spent = 0;
        _pair.GetService<TimeoutedPopupsHandler>().TryShowUseRubies(20, () => spent = 20, null);
        View question = null;
        _pair
            .WaitUntil(
                () => (question ??= View.Find(nameof(UseRubyTimeoutedPopupView))) is { IsVisible: true },
                "the question"
            )
            .Step();
        new Driver(_pair).CheckScreen("Town ruby question");
        question
            .Object.GetComponentsInChildren<Button>()
            .First(b => b.Object.GetComponentsInChildren<Label>().Any(l => l.Text == "Spend"))
            .Click();
        _pair.WaitUntil(() => spent == 20, "the spending");
        Assert.True(question.IsHidden);
        Assert.True(View.Find("TownScreenView").IsVisible);
    }
}
