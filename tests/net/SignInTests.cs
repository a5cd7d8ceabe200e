/*
 * Follows a player's sign-in from the first account to expired tokens, second devices and wrong
 * clocks. A pair of client and server shares a controllable time, and restarting the client shows
 * what it has stored on the device. Tests prepare the stored values or the clock first, then sign
 * in, and read the result from the client's services. A restart replaces these services, so
 * handlers have to be subscribed after it and before the sign-in that they observe.
 */
namespace Korvo.Tests.Net;

using System.Globalization;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.CityScene;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Net;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Social;
using Korvo.Tests.Server;
using Korvo.UI;

public sealed class SignInTests : IDisposable
{
    /// <summary>
    /// Not signed in yet, unlike in tests that only need a running game, because many tests here
    /// have to change the clock or stored values before that.
    /// </summary>
    readonly ClientServerPair _pair = new();

    public void Dispose() => _pair.Dispose();

    [Fact]
    public void A_new_player_signs_in_and_stays_connected_for_hours()
    {
        _pair.SignIn();
        Assert.Equal(GameScene.TOWN, _pair.GetService<InitialGameScene>().GameScene.Value);
        Assert.True(_pair.GetService<Player>().ID > 0);
        Assert.NotEmpty(_pair.GetService<DynamicConfig>().CraftRecipesMap);

        _pair.Wait(TimeSpan.FromHours(2));
        Assert.True(_pair.GetService<WebSocketClient>("MetaSocket").IsConnected);
        Assert.Equal(
            _pair.Server.Time.Now.ToUnixTimeSeconds().ToString(),
            _pair.SendRequest(RemoteEventName.time, new SimpleStringDto()).Body
        );

        // Whoever reads the log must not be able to sign in as this player.
        string secret = _pair.GetService<MetaServerToken>().Token;
        Assert.DoesNotContain(_pair.Log, line => line.Contains(secret));
    }

    /// <summary>
    /// Some languages, such as Swedish and Persian, have their own minus sign. Turkish has its own capital i. Client and
    /// server must still understand each other.
    /// </summary>
    [Theory, InlineData("sv-SE"), InlineData("fa-IR"), InlineData("tr-TR")]
    public void The_game_starts_without_errors_in_every_system_culture(string culture)
    {
        // The culture belongs to the thread, which may run other tests later, so it has to be
        // restored even if a check fails.
        var before = CultureInfo.CurrentCulture;
        CultureInfo.CurrentCulture = new(culture);
        try
        {
            _pair.StartGame();
            ConsistencyCheck.Check(_pair); // Both sides have the same data about the player.
            PlaySession.ThrowOnLoggedErrors(_pair);
        }
        finally
        {
            CultureInfo.CurrentCulture = before;
        }
    }

    [Fact]
    public void A_sign_in_is_announced_after_the_player_data_is_loaded()
    {
        // Only the first sign-in creates an account.
        foreach (bool isNew in (bool[])[true, false])
        {
            var events = new List<string>();
            // The restart comes first, because subscriptions to the previous client's messengers
            // would hear nothing of this sign-in.
            _pair.RestartClient().Log.Clear();
            Prefs.Set(PlayerPrefsConst.RECONNECT_COUNT, 3); // A successful sign-in resets it.
            _pair
                .GetService<GameMessenger>()
                .Subscribe<LoginSignal>(_ => events.Add($"login {_pair.GetService<Player>().IsInited.Value}"));
            _pair.GetService<GameMessenger>().Subscribe<PlayerDataUpdateSignal>(_ => events.Add("signal"));
            _pair.GetService<UIMessenger>().Subscribe("PlayerDataUpdated", _ => events.Add("message"));
            _pair.SignIn();
            // The handler reads IsInited at the moment of the signal, so "login True" proves that
            // the player was already loaded then, and not just by the end of the sign-in.
            Assert.Equal(["login True", "signal", "message"], events);
            Assert.Equal(0, Prefs.GetInt(PlayerPrefsConst.RECONNECT_COUNT));
            Assert.Equal(isNew, _pair.Log.Exists(line => line.Contains("NewUser"))); // Only logged for a new account.
        }
    }

    [Fact]
    public void The_player_the_token_and_an_intact_configuration_survive_a_restart()
    {
        _pair.SignIn();
        var player = _pair.GetService<Player>().ID;
        var token = _pair.GetService<MetaServerToken>().Token;
        var code = new DeviceCode().Code;
        // Marks the copy of the configuration, to show that the client reads it instead of the server's.
        ConfigClientLogic.SaveLocalConfig(
            new() { hash = ConfigClientLogic.GetClientHash(), cache = """{"Dialogs":[{"Id":"kept"}]}""" }
        );

        // The marked copy was saved under the client's current hash, so it counts as up to date
        // although its content differs. Finding "kept" afterwards shows that it was not replaced
        // by a download.
        _pair.RestartClient().SignIn();
        Assert.Equal(player, _pair.GetService<Player>().ID);
        Assert.Equal(token, _pair.GetService<MetaServerToken>().Token);
        Assert.Equal(code, new DeviceCode().Code);
        Assert.Contains("kept", _pair.GetService<DynamicConfig>().DialogsMap.Keys);
        Assert.Single(_pair.Server.Connections); // The restart has closed the old one.
    }

    [Fact]
    public void A_damaged_configuration_is_downloaded_again()
    {
        _pair.SignIn();
        // A single brace is no complete JSON, so the client cannot read its copy. The recipes can
        // then only come from the server.
        File.WriteAllText(ConfigClientLogic.GetConfigPath(), "{");
        _pair.RestartClient().SignIn();
        Assert.NotEmpty(_pair.GetService<DynamicConfig>().CraftRecipesMap);
    }

    [Fact]
    public void Another_device_id_signs_in_another_player()
    {
        _pair.SignIn();
        var player = _pair.GetService<Player>().ID;
        // Changed before the restart, so that the new client starts with the other id.
        _pair.GetService<LoginData>().SetDeviceId("somebody else");
        _pair.RestartClient().SignIn();
        Assert.NotEqual(player, _pair.GetService<Player>().ID);
    }

    [Fact]
    public void A_valid_token_is_reused_without_a_request()
    {
        _pair.SignIn();
        var player = _pair.GetService<Player>().ID;
        string token = _pair.GetService<MetaServerToken>().Token;

        // The server extends the token each time that it is used.
        for (int month = 0; month < 3; month++)
        {
            // Three rounds make 87 days. A token that is left unused for 31 days is rejected in
            // another test, so this one can last only because each sign-in extends it.
            _pair.Server.Time.Advance(TimeSpan.FromDays(29));
            _pair.RestartClient().SignIn();
            Assert.Equal(token, _pair.GetService<MetaServerToken>().Token);
        }

        long now = _pair.Server.Time.Now.ToUnixTimeSeconds();
        // No request can succeed inside Update, so an empty error means that none was needed. The
        // limit is exact: a token that expires at this very second is still used, while one that
        // expired a second ago causes a request, which fails.
        Assert.Equal("", Update(now));
        Assert.Equal("connection lost", Update(now - 1));
        // The last Update has left a token that looks expired. With the real transport back, the
        // client gets a new one for the same player.
        _pair.SignIn();
        Assert.Equal(player, _pair.GetService<Player>().ID);
        Assert.NotEqual(token, _pair.GetService<MetaServerToken>().Token);

        string Update(long expiredAt)
        {
            TokenHelper.SetToken(Json.Write(new AuthTokenData { Token = token, expiredAt = expiredAt }));
            _pair.RestartClient();
            var http = AsyncServices.Http;
            // Replaces the network by one that fails each request with a known text, which makes
            // visible whether a request was sent. The previous transport is put back below,
            // because the following sign-in needs it.
            AsyncServices.Http = new InlineHttpTransport(_ => new(0, null, "connection lost"));
            _pair.GetService<HostController>().Init();
            _pair.GetService<HostController>().UpdateHostData(new() { AuthHost = "http://away" });
            string error = null;
            _pair.GetService<MetaServerInitController>().AsyncUpdateTokenIfNeed(new(), problem => error = problem);
            _pair.Step(2);
            AsyncServices.Http = http;
            return error;
        }
    }

    [Theory]
    [InlineData("expired", "error_token_expired")]
    [InlineData("forged", "error_token_verification_failed")]
    [InlineData("of another device", "error_token_invalidated")]
    public void A_rejected_token_ends_the_sign_in_with_its_error_until_it_is_deleted(string problem, string error)
    {
        // A separate client signs in to get a genuine token and the device that belongs to it.
        // Each case then spoils one thing: the time, the token or the device.
        var deviceWithToken = new TestClient(_pair.Server);
        deviceWithToken.SignIn();
        string token = deviceWithToken.Token;
        string device = deviceWithToken.Device;
        switch (problem)
        {
            case "expired":
                _pair.Server.Time.Advance(TimeSpan.FromDays(31));
                break;
            case "forged":
                token = "forged";
                break;
            case "of another device":
                device = new DeviceCode().Code; // The client's own.
                break;
        }

        // Device and token are stored before the client restarts, so that it starts with them as
        // if they were its own.
        Prefs.Set("DeviceCode", device);
        TokenHelper.SetToken(
            Json.Write(
                new AuthTokenData
                {
                    Token = token,
                    ServerId = "local",
                    AppId = "korvo",
                    // The client believes that the token is still valid. Otherwise, it would not send it.
                    expiredAt = _pair.Server.Time.Now.AddDays(1).ToUnixTimeSeconds(),
                }
            )
        );
        const string noDetails = ", ()";
        // The error code is followed by its details, which are empty here, as in
        // "error_token_expired, ()".
        Assert.Equal(error + noDetails, _pair.RestartClient().SignInOrGetError());
        Assert.False(_pair.GetService<Player>().IsInited.Value);

        // Only the token is deleted and the device code stays, so the token alone was what
        // prevented the sign-in.
        TokenHelper.DeleteToken();
        _pair.RestartClient().SignIn();
        Assert.True(_pair.GetService<Player>().IsInited.Value);
    }

    [Fact]
    public void A_second_sign_in_disconnects_the_first()
    {
        _pair.SignIn();
        var ends = RecordConnectionEnds();
        var second = SignInWithSecondClient();
        // The additional steps give a second report the time to arrive, so the comparison also
        // proves that the end is announced only once.
        _pair.WaitUntil(() => ends.Count > 0, "the end of the connection").Step(10);
        Assert.Equal(["message.disconnect_by_device, kicked"], ends);

        _pair.SignIn(); // Again with the first client, which now disconnects the second.
        second.WaitForClose();
    }

    [Fact]
    public void A_broken_connection_has_its_own_message_even_after_a_second_sign_in()
    {
        _pair.SignIn();
        var ends = RecordConnectionEnds();
        SignInWithSecondClient();
        _pair.WaitUntil(() => ends.Count > 0, "the end of the connection").Step(10);

        _pair.SignIn();
        Assert.Equal(["message.disconnect_by_device, kicked"], ends);
        // The newest connection is the last in the list. It belongs to the sign-in just above, so
        // closing it hits the first client and not the second.
        var ownConnection = _pair.Server.Connections[^1];
        ownConnection.Close();
        _pair.WaitUntil(() => ends.Count > 1, "the end of the connection");
        // The second end is not marked as kicked. The client must therefore forget at the new
        // sign-in that it was kicked before.
        Assert.Equal(["message.disconnect_by_device, kicked", "message.disconnect_from_server"], ends);
    }

    List<string> RecordConnectionEnds()
    {
        var ends = new List<string>();
        // The list keeps growing after it was returned, as long as the client is not restarted, so
        // a test can follow several ends in a row.
        _pair.GetService<MetaServerInitController>().OnClose += (message, isKicked) =>
            ends.Add(message + (isKicked ? ", kicked" : ""));
        return ends;
    }

    /// <summary>Signs the same player in again.</summary>
    TestClient SignInWithSecondClient()
    {
        // The shared device id makes this the same player, which is why the server ends the other
        // connection.
        var client = new TestClient(_pair.Server, _pair.GetService<LoginData>().DeviceId);
        Assert.Equal("ok", client.SignIn());
        return client;
    }

    [Fact]
    public void Elapsed_time_is_computed_with_the_server_clock()
    {
        // The device is an hour behind. A computation that used its clock directly would be wrong
        // by 3600 seconds, far outside the ranges below.
        Clock.WallClock = new WrongClock(_pair.Server.Time, offset: TimeSpan.FromHours(-1));
        _pair.SignIn();
        _pair.RunTurn(turn =>
        {
            var forge = turn.Account.FindHouse(HousesConst.FORGE_HOUSE);
            // The upgrade began 50 seconds ago and takes 100 in all, so the progress should be
            // 0.5. The range of 0.05 on both sides allows for five seconds that pass during the
            // test.
            forge.UpgradeTimeStart = turn.UnixNow - 50;
            forge.UpgradeTimeEnd = turn.UnixNow + 50;
            turn.Refresh(RemoteEventName.player);
        });
        _pair.Step(10);
        var building = _pair.GetService<PlayerHouses>().GetHouseByType(HousesConst.FORGE_HOUSE);
        Assert.InRange(new HouseBuildingProgress(building).Progress, 0.45, 0.55);

        int fiftySecondsAgo = building.UpgradeTimeStart;
        var aidRequest = _pair
            .GetService<AidRequestEntity.Factory>()
            .Create(new() { CreationTime = fiftySecondsAgo, RequestedItem = ItemType.COIN.Of("wood", 1) });
        Assert.InRange(aidRequest.CreationTime, 45, 55); // In spite of its name, the age in seconds.
    }

    [Fact]
    public void The_server_clock_is_used_even_if_the_device_clock_is_wrong()
    {
        var announced = 0;
        Clock.WallClock = new WrongClock(_pair.Server.Time, offset: TimeSpan.FromHours(1));
        _pair.GetService<GameMessenger>().Subscribe<ServerTimeUpdate>(_ => announced++);
        _pair.SignIn();
        // The offset is the device's time minus the server's, so it is positive for a clock that
        // is ahead. One second of tolerance is needed because the server sends whole seconds.
        Assert.InRange(TimerController.TimeOffsetInSeconds, 3599, 3601);
        Assert.Equal(1, announced);

        // The client measures the offset again on each return to the game, but ignores small changes.
        _pair.GetService<GameMessenger>().RaiseEvent(new ApplicationGoFocusSignal(backgroundTime: 5));
        _pair.Step(10);
        // The device is still an hour ahead, so the new measurement agrees with the old one and
        // nothing is announced.
        Assert.Equal(1, announced);
        // Now the device clock is right, so the offset falls from about 3600 to 0, which is large
        // enough for a second announcement.
        Clock.WallClock = _pair.Server.Time;
        _pair.GetService<GameMessenger>().RaiseEvent(new ApplicationGoFocusSignal(backgroundTime: 5));
        _pair.Step(10);
        Assert.InRange(TimerController.TimeOffsetInSeconds, -1, 1);
        Assert.Equal(2, announced);
    }

    /// <summary>Changes are compared as single-precision numbers, which are coarse for such a large difference.</summary>
    [Fact]
    public void A_small_change_of_a_device_clock_that_is_years_ahead_is_used_but_not_announced()
    {
        // These are 315,360,000 seconds. Near that number, neighbouring single-precision values
        // are 32 apart, so adding 10 seconds rounds back to the same value and the comparison
        // finds no change.
        var tenYears = TimeSpan.FromDays(3650);
        Clock.WallClock = new WrongClock(_pair.Server.Time, offset: tenYears);
        _pair.SignIn();
        var announced = 0;
        _pair.GetService<GameMessenger>().Subscribe<ServerTimeUpdate>(_ => announced++);

        Clock.WallClock = new WrongClock(_pair.Server.Time, offset: tenYears + TimeSpan.FromSeconds(10));
        _pair.GetService<GameMessenger>().RaiseEvent(new ApplicationGoFocusSignal(backgroundTime: 5));
        _pair.Step(10);
        // The stored offset is more precise than that comparison: it has taken over the 10 seconds
        // although no announcement was made.
        Assert.InRange(TimerController.TimeOffsetInSeconds - tenYears.TotalSeconds, 9, 11);
        Assert.Equal(0, announced);
    }

    [Fact]
    public void A_device_clock_that_was_corrected_during_a_restart_is_announced()
    {
        Clock.WallClock = new WrongClock(_pair.Server.Time, offset: TimeSpan.FromHours(1));
        _pair.SignIn();

        _pair.RestartClient();
        // The clock is changed between restart and sign-in, so the new client measures an offset
        // of exactly 0. That is also the default of a number, but it must still be announced.
        Clock.WallClock = new WholeSeconds(_pair.Server.Time); // Exactly the time that the server sends.
        var announced = 0;
        _pair.GetService<GameMessenger>().Subscribe<ServerTimeUpdate>(_ => announced++);
        _pair.SignIn();
        Assert.Equal(0, TimerController.TimeOffsetInSeconds);
        Assert.Equal(1, announced);
    }

    /// <summary>
    /// Cuts off the fraction of a second: 12:00:07.9 becomes 12:00:07. Otherwise the device would
    /// be ahead of the whole seconds from the server by that fraction, and the offset would not be
    /// exactly 0.
    /// </summary>
    sealed class WholeSeconds(TimeProvider innerTime) : TimeProvider
    {
        public override DateTimeOffset GetUtcNow() =>
            DateTimeOffset.FromUnixTimeSeconds(innerTime.GetUtcNow().ToUnixTimeSeconds());
    }
}
