namespace Korvo.Tests.Net;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Net;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Tests.Server;

public class SignInTests
{
    [Fact]
    public void A_new_player_comes_into_the_town_and_stays_for_hours()
    {
        using var pair = new Pair().SignIn();
        Assert.Equal(GameScene.TOWN, pair.Get<InitialGameScene>().GameScene.Value);
        Assert.True(pair.Get<Player>().ID > 0);
        Assert.NotEmpty(pair.Get<DynamicConfig>().CraftRecipesMap);

        pair.Wait(TimeSpan.FromHours(2));
        Assert.True(pair.Get<WebSocketClient>("MetaSocket").IsConnected);
        Assert.Equal(pair.Server.Time.Now.ToUnixTimeSeconds().ToString(), pair.Ask(RemoteEventName.time, new SimpleStringDto()).Body);
    }
}
