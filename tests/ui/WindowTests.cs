namespace Korvo.Tests.UI;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.UI;

/// <summary>What windows and services hear when screens change, step by step.</summary>
[Collection(nameof(OneClient))]
public sealed class WindowTests : IDisposable
{
    readonly List<string> _heard = [];
    readonly UiPicture _picture = new(1280, 720);
    InterfaceStage _stage;
    NavGraph _graph;

    public void Dispose()
    {
        _stage.Dispose();
        _picture.Dispose();
    }

    void Start(string graph, params (string, string)[] windows)
    {
        _stage = new(new MemoryContent([("Graph.graph", graph), .. windows]), _picture);
        _graph = _stage.Navigate("Graph");
        _stage.Step(60);
    }

    static string Window(string attributes = "", string content = "") =>
        $"""<Object is="Canvas View ContextDataViewModel TownWindow" {attributes}><Object name="panel" rect="center 600x400">{content}</Object></Object>""";

    void Listen()
    {
        Channel.Add<EnterNodeMessage>(m => _heard.Add($"{(m.isStarted ? "enter" : "complete")} {m.Node.Name}"), first: true);
        Channel.Add<PrepareHideViewMessage>(m => _heard.Add($"prepare to hide {m.ViewName}"), first: true);
        Channel.Add<PrepareShowViewMessage>(m => _heard.Add($"prepare to show {m.ViewName}"), first: true);
        Channel.Add<ViewHideMessage>(m => _heard.Add($"{m.View.ViewName} {(m.isStarted ? "hides" : "is hidden")}"), first: true);
        Channel.Add<ViewShowMessage>(m => _heard.Add($"{m.View.ViewName} {(m.isStarted ? "shows" : "is shown")}"), first: true);
        Channel.Add<HideNodeViews>(m => _heard.Add(m.IsStarted ? "hiding" : "hidden"), first: true);
        foreach (string name in new[] { "NodeTransitionEnded", "bye", "gone", "shop_opened" }) _stage.Get<UIMessenger>().Subscribe(name, m => _heard.Add("* " + m.MessageName));
        _stage.Get<GameMessenger>().Subscribe<NodeTransitionSignal>(s => _heard.Add("end of the change to " + s.NodeMessage.Node.Name));
    }

    string Heard()
    {
        string all = string.Join('\n', _heard);
        _heard.Clear();
        return all;
    }

    const string TownAndShop = """
        screen Town
          views Town Menu
          shop > Shop
          map > Map
        screen Shop
          views Menu Shop
          events shop_opened
        screen Map
          covers
          views Map
        """;

    [Fact]
    public void A_change_of_screens_is_told_step_by_step()
    {
        Start(TownAndShop, ("Town.xml", Window("beforeHide='bye' afterHide='gone'")), ("Menu.xml", Window()), ("Shop.xml", Window("showTime='0.5'")), ("Map.xml", Window()));
        Listen();
        _stage.Raise("shop");
        Assert.Equal("""
            enter Shop
            prepare to hide Town
            Town hides
            hiding
            * shop_opened
            prepare to show Menu
            prepare to show Shop
            """, Heard());
        _stage.Step(60);
        Assert.Equal("""
            Shop shows
            * bye
            Town is hidden
            hidden
            * gone
            Shop is shown
            complete Shop
            end of the change to Shop
            * NodeTransitionEnded
            """, Heard());
    }

    [Fact]
    public void A_covering_screen_replaces_the_old_one_in_one_frame()
    {
        Start(TownAndShop, ("Town.xml", Window()), ("Menu.xml", Window()), ("Map.xml", Window()));
        Listen();
        _stage.Raise("map");
        _stage.Step(60);
        Assert.Equal("""
            enter Map
            prepare to hide Town
            Town hides
            prepare to hide Menu
            Menu hides
            hiding
            prepare to show Map
            Map shows
            Map is shown
            complete Map
            Town is hidden
            Menu is hidden
            hidden
            end of the change to Map
            * NodeTransitionEnded
            hidden
            """, Heard());
    }

    sealed class CountingRow : Row
    {
        public int Layouts;

        public override void SetLayoutHorizontal()
        {
            Layouts++;
            base.SetLayoutHorizontal();
        }
    }

    [Fact]
    public void What_is_hidden_is_neither_laid_out_nor_drawn()
    {
        Start(TownAndShop, ("Town.xml", Window("", """<Object name="row"><Label name="gold" text="1"/></Object>""")), ("Menu.xml", Window()), ("Shop.xml", Window()));
        var town = View.Find("Town").Object;
        var row = town.FindBelow("row").Add<CountingRow>();
        var gold = town.FindBelow("gold").Get<Label>();
        bool Changes(string text)
        {
            int before = row.Layouts;
            gold.Text = text;
            _stage.Step();
            Assert.Equal(_picture.HasDrawn, row.Layouts > before);
            return _picture.HasDrawn;
        }

        Assert.True(Changes("10"));
        _stage.Raise("shop");
        _stage.Step(60);
        Assert.False(Changes("100"));
        _stage.Raise("Back");
        _stage.Step(60);
        Assert.True(Changes("1000"));
    }

    [Fact]
    public void A_screen_that_cannot_be_made_leads_back()
    {
        Start(TownAndShop, ("Town.xml", Window()), ("Menu.xml", Window()));
        _stage.Raise("map"); // There is no such template.
        _stage.Step(120);
        Assert.Equal("Town", _graph.Current.Name);
        Assert.True(View.Find("Town").IsVisible && View.Find("Menu").IsVisible);
        Assert.Single(_stage.Log, r => r.Contains("ERROR") && r.Contains("Map"));
    }
}
