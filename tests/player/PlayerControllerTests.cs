/*
 * Calls PlayerController as a screen would and checks both directions of the traffic: the requests
 * it sends, read from the log of the client and server pair, and the callbacks, signals and errors
 * that follow a reply. Replies are matched to callers by request id, so the first test works out
 * the ids in advance and passes handmade replies to CallbackHandler. The last test lets the server
 * do the upgrade and looks at the resulting analytics call.
 */
namespace Korvo.Tests.Player;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Net;
using Korvo.Remote;

/// <summary>
/// Which requests the player's actions on heroes send, and who receives the replies. The test replies like the server.
/// </summary>
public sealed class PlayerControllerTests : SignedInFixture
{
    PlayerController Controller => _pair.GetService<PlayerController>();
    PlayerUnit Hero => _pair.GetService<UnitStorage>().GetBattleUnit("hero_1");

    [Fact]
    public void Replies_in_any_order_reach_their_own_callers()
    {
        var events = new List<string>();
        using var equipped = _pair
            .GetService<GameMessenger>()
            .Subscribe<HeroEquipSignal>(signal => events.Add("signal " + signal.ArtifactId));
        // Must come directly before the calls below. The first of them gets this id and the others
        // the ids after it, so another request in between would shift the replies to the wrong
        // callers.
        long firstId = GetNextRequestId();
        Controller.IncreaseCharacterLevel(Hero, isDone => events.Add($"one {isDone}"));
        Controller.IncreaseManyCharacterLevels(Hero, 5, isDone => events.Add($"five {isDone}"));
        Controller.EquipItem("a", "sword", "hero_1", isPlayerUnit: true, (isDone, _) => events.Add($"on {isDone}"));
        Controller.TakeOffItem("b", "bow", "hero_1", isPlayerUnit: true, (isDone, _) => events.Add($"off {isDone}"));
        Controller.GetNextLevelCost(Hero, cost => events.Add($"cost {cost == null}"));
        Controller.GetNextLevelCharacteristics(Hero, _ => events.Add("never"));
        Controller.RemoveAccount(error => events.Add("remove " + error));

        // Has the order of the calls above, because the position of a name is added to firstId:
        // "off" is at index 3 and so answers firstId + 3. The replies are listed in a different
        // order on purpose.
        string[] requests = ["one", "five", "on", "off", "cost", "characteristics", "remove"];
        (string Request, string Error)[] replies =
        [
            ("five", "ok"),
            ("one", "poor"),
            ("off", "stuck"),
            ("on", "ok"),
            ("cost", "ok"),
            ("characteristics", "no"),
            ("remove", "quiet"),
        ];
        foreach (var (request, error) in replies)
        {
            long id = firstId + Array.IndexOf(requests, request);
            _pair
                .GetService<CallbackHandler>()
                .Event($$"""{"DataType":"RemoteModel","ID":{{id}},"Error":"{{error}}"}""");
        }
        _pair.Step();

        // The error "ok" means success. For an equipped item, the callback runs before the signal.
        // The cost is null because the reply carries no data, and the failed request for
        // characteristics does not call its callback at all.
        Assert.Equal(
            ["five True", "one False", "off False", "on True", "signal a", "cost True", "remove quiet"],
            events
        );
        // The caller shows the error if an account cannot be removed. All others are shown and logged here.
        Assert.Equal(
            ["poor", "stuck", "no"],
            _pair.Log.Where(line => line.StartsWith("REMOTE ERROR")).Select(line => line[(line.IndexOf('|') + 1)..])
        );
    }

    [Fact]
    public void Hero_upgrade_requests_contain_the_target_level()
    {
        // The hero starts at level 1, so five more levels are sent as the target level 6, not as a
        // count. The callbacks may be null.
        Controller.IncreaseManyCharacterLevels(Hero, levelCount: 5, onComplete: null);
        Controller.IncreaseCharacterRarity(Hero, onComplete: null);
        Controller.GetNextLevelCharacteristics(Hero, callback: null);
        string sent = string.Join('\n', _pair.Step().Log);
        Assert.Matches("""unit_up_many_levels with data .*"Level":6,"EventCmd":null""", sent);
        Assert.Matches("""unit_up with data .*"Level":2,"EventCmd":"rarityup"[,}]""", sent); // The level of the rarity.
        Assert.Matches("""unit_get_level_up_data with data .*"Uid":"hero_1","NextLevel":2""", sent);
    }

    [Theory]
    [InlineData(true, "unit")]
    [InlineData(false, "worker")]
    public void Equipment_requests_contain_the_type_of_unit(bool isPlayerUnit, string type)
    {
        Controller.EquipItem(itemID: "a", itemTemplate: "b", unitID: "c", isPlayerUnit, completeCallback: null);
        string sent = string.Join('\n', _pair.Step().Log);
        Assert.Matches($$"""equip_artifact with data .*"UnitType":"{{type}}"[,}]""", sent);
    }

    [Fact]
    public void A_hero_level_up_is_reported_to_analytics()
    {
        _services.Start();
        _pair.RunTurn(turn => turn.Grant(ItemType.COIN.Of("soft", 9000)));
        Controller.IncreaseCharacterLevel(Hero, onComplete: null);
        // Waits for the new level to come back from the server, then gives the report five more
        // steps to arrive. Assert.Single also fails if the level-up is reported twice.
        _pair.WaitUntil(() => Hero.Level == 2, "the level").Step(5);
        Assert.Contains("\"hero_level\":2", Assert.Single(_services.Calls, line => line.Contains("hero_level_up")));
    }

    /// <summary>
    /// Sends a harmless request just to read the id that it was given. This relies on ids that grow
    /// by one per request.
    /// </summary>
    long GetNextRequestId()
    {
        var probe = new SimpleStringDto();
        _pair.SendRequest(RemoteEventName.missions_get, probe);
        return probe.ID + 1;
    }
}
