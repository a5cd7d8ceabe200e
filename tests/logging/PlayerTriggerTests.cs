/*
 * Checks what the client reports without being asked. A test causes one trigger, such as elapsed
 * frames, a raised signal or a direct logging call, and then reads the lines that the recorder in
 * _services has gathered. The client and server pair in _pair supplies the player, the storage and
 * the settings. Expected numbers such as levels and gold are read from the live player, so they do
 * not depend on the values of the test account.
 */
namespace Korvo.Tests.Logging;

using System.Text.Json.Nodes;
using Korvo.App;
using Korvo.Battle.Messenger;
using Korvo.Battle.Model;
using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Settings;

/// <summary>Reports that the client sends by itself about a player who has signed in.</summary>
public sealed class PlayerTriggerTests : SignedInFixture
{
    /// <summary>
    /// One frame lasts 1000 / 50 = 20 ms, so seconds times this constant gives the number of frames
    /// to step.
    /// </summary>
    const int FramesPerSecond = 50;

    /// <summary>
    /// The constructor of the base class runs first, so calls recorded during its work are gone
    /// when Start clears the list.
    /// </summary>
    public PlayerTriggerTests() => _services.Start();

    [Fact]
    public void The_median_ping_is_reported()
    {
        // The report takes its "server" value from here, so the region is set before the frames
        // run.
        _pair.GetService<HostController>().CurrentConnectData.SetRegion("GB");
        // This makes 1550 frames, one second more than the interval. A run of 60 seconds could add
        // a second report, which Assert.Single would reject.
        _pair.Step(frames: 31 * FramesPerSecond); // It is reported every 30 seconds.
        string report = Assert.Single(_services.Calls, line => line.Contains("median_ping"));
        // In the test, each reply arrives after one frame of 20 ms.
        Assert.Equal("analytics median_ping {\"ping\":20.0,\"server\":\"GB\"}", report);
    }

    /// <summary>After a defeat, the player repeats the battle.</summary>
    [Theory]
    [InlineData("Lose", 0)]
    [InlineData("Win", 1)]
    public void The_tutorial_is_complete_when_its_last_battle_is_won(string status, int reports)
    {
        // The container holds just the messenger and the analytic model, on top of the global
        // container. The signal raised on this messenger is the input of the test.
        var battle = new Container(Game.GlobalContainer);
        battle.Bind<BattleMessenger>();
        battle.Bind<BattleAnalyticModel>().WithInterfaces();
        battle.Start();
        var result = new BattleResultModel
        {
            BattleType = BattleType.TUTORIAL,
            MissionId = "tutor_battle_3_1",
            Status = status,
        };
        battle.Resolve<BattleMessenger>().RaiseEvent(new SendBattleLogSignal(result));
        // Other calls that the result may cause are filtered out, so the count is 0 for "Lose" and
        // 1 for "Win".
        Assert.Equal(reports, _services.Calls.Count(line => line.Contains("af_tutorial_completion")));
    }

    [Fact]
    public void The_frame_rate_is_reported_every_15_seconds_and_when_a_scene_ends()
    {
        // The town becomes the active scene before the calls are cleared, so reports caused by
        // this change of scene do not count.
        var town = Scenes.Create("Town");
        Scenes.SetActive(town);
        _services.Calls.Clear();
        // One report comes after 15 seconds, and unloading the town brings the second one a second
        // later. The battle then runs for 14 seconds, too short for a third.
        _pair.Step(frames: 16 * FramesPerSecond);
        Scenes.Unload(town);
        Scenes.SetActive(Scenes.Create("Battle"));
        _pair.Step(frames: 14 * FramesPerSecond);
        // Both lines name the town, so the second report still belongs to the scene that ended.
        Assert.Equal(
            Enumerable.Repeat("analytics median_fps {\"fps\":50.0,\"scene\":\"Town\",\"quality\":3}", 2),
            _services.Calls.Where(line => line.Contains("fps"))
        );
    }

    [Fact]
    public void Analytics_events_contain_the_level_of_the_town_hall()
    {
        var player = _pair.GetService<Player>();
        VantorLog.PrecreatedLogs.SendRateUsClosed(); // This event has no other values.
        int level = player.Houses.TownHall.Level.Value;
        Assert.Contains($"analytics rate_us_closed {{\"level\":{level}}}", _services.Calls);
    }

    [Fact]
    public void Analytics_events_from_the_first_battles_contain_no_real_level()
    {
        const int noLevel = -1;
        const TutorialType firstBattles = TutorialType.PreHard;
        var player = _pair.GetService<Player>();
        player.AccountInfo.TutorialStep.Value = firstBattles;
        VantorLog.PrecreatedLogs.SendRateUsClosed(); // This event has no other values.
        Assert.Contains($"analytics rate_us_closed {{\"level\":{noLevel}}}", _services.Calls);

        // Later events contain the level of the town hall.
        player.AccountInfo.TutorialStep.Value = TutorialType.Finished;
        // The same event is sent again after the step has changed, which shows that the level is
        // determined for each event and not kept from the first one.
        VantorLog.PrecreatedLogs.SendRateUsClosed();
        int level = player.Houses.TownHall.Level.Value;
        Assert.Contains($"analytics rate_us_closed {{\"level\":{level}}}", _services.Calls);
    }

    [Fact]
    public void Analytics_data_keeps_the_requested_order_without_unknown_values()
    {
        var player = _pair.GetService<Player>();
        var data = _pair
            .GetService<Dev2DevAnalyticsHelper>()
            .GetDataForAnalytics(["level", "soft", "unknown", "power"]);
        // Four names are requested and three pairs come back, with no placeholder for "unknown".
        // The amount of gold goes by the name "soft".
        Assert.Equal(
            [
                new("level", player.Houses.TownHall.Level.Value),
                new("soft", player.PlayerCurrencies.GoldCount),
                new("power", player.UnitStorage.UnitsPower),
            ],
            data
        );
    }

    [Fact]
    public void Usage_milestones_are_reported_and_the_server_stores_the_count()
    {
        // Counting from 48, the three events reach 49, 50 and 51. Just the second one hits a
        // milestone, which goes to two services.
        _pair.GetService<AccountInfoStorage>().SetLocalValue("af_craft", "48");
        for (int i = 0; i < 3; i++)
            AppsflyerAccumulativeEventController.Event("craft");
        Assert.Equal(["attribution craft_x50", "crash craft_x50 {}"], _services.Calls);

        // The frames give the count time to reach the server before the client restarts. A value
        // that exists only on the device would be lost here.
        _pair.Step(5).RestartClient().SignIn();
        Assert.Equal($"{48 + 3}", _pair.GetService<AccountInfoStorage>().GetValue("af_craft", defaultValue: ""));
    }

    [Fact]
    public void The_use_of_an_unknown_feature_is_logged_as_an_error()
    {
        AppsflyerAccumulativeEventController.Event("sleep");
        Assert.Empty(_services.Calls);
        // An unknown name does not throw. It leaves a line in the client's log, and no service is
        // called.
        Assert.Contains("SYSTEM ERROR |Cannot find event sleep", _pair.Log);
    }

    [Fact]
    public void A_damaged_usage_count_is_neither_reported_nor_replaced()
    {
        var storage = _pair.GetService<AccountInfoStorage>();
        storage.SetLocalValue("af_pvp", "many"); // Only on this device.
        AppsflyerAccumulativeEventController.Event("pvp");
        _pair.Step(5);
        Assert.Empty(_services.Calls);
        Assert.Equal("many", storage.GetValue("af_pvp", defaultValue: ""));
        // The server's own account data has no such key, so the damaged text was not uploaded.
        Assert.DoesNotContain("af_pvp", _pair.RunTurn(turn => turn.Account.Info.customProperties.Keys));

        _pair.RestartClient().SignIn();
        // The default comes back after the restart, because "many" was never stored on the server.
        Assert.Equal("none", _pair.GetService<AccountInfoStorage>().GetValue("af_pvp", defaultValue: "none"));
    }

    [Fact]
    public void Player_information_is_reported_after_the_start()
    {
        Localization.ChangeLanguage(DeviceLanguage.Korean); // Only in the game. The device itself stays English.
        var player = _pair.GetService<Player>();

        _pair.GetService<GameMessenger>().RaiseEvent(new InitialCompleteSignal());

        int version = _pair.GetService<SpecialReactiveProperty<GameConfig>>().Value.VersionCode;
        // Parsing the template and writing it again removes its line breaks and spaces but keeps
        // the order of the keys, so the result can be compared as text. The power here is that of
        // the deck, not UnitsPower.
        var expected = JsonNode.Parse(
            $$"""
            {
                "level": {{player.Houses.TownHall.Level.Value}},
                "user_pwr": {{player.UnitStorage.UnitsPowerForDeck}},
                "friends": 0,
                "clan": false,
                "clan_leader": false,
                "rubies": {{player.PlayerCurrencies.RubyCount}},
                "gold": {{player.PlayerCurrencies.GoldCount}},
                "server": "korvo",
                "system_language": "English",
                "game_language": "Korean",
                "client_version_code": "{{version}}"
            }
            """
        );
        Assert.Equal($"analytics user_info {expected.ToJsonString()}", _services.Calls[0]);
    }

    [Fact]
    public void No_statistics_are_sent_if_the_player_declines()
    {
        var settings = _pair.GetService<ClientSettingsController>();
        settings.ChangeSetting(ClientSettingType.SendStatistic, false);
        VantorLog.PrecreatedLogs.SendLevelUp(2, 100);
        Assert.Empty(_services.Calls);

        settings.ChangeSetting(ClientSettingType.SendStatistic, true);
        VantorLog.PrecreatedLogs.SendLevelUp(3, 100);
        // One event reaches three services in this order. Cutting each line at the first space
        // leaves the service, and the event for level 2 is not sent late.
        Assert.Equal(["attribution", "analytics", "crash"], _services.Calls.Select(call => call.Split(' ')[0]));
    }
}
