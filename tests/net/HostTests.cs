namespace Korvo.Tests.Net;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Net;
using Korvo.Tasks;

public sealed class HostTests : IDisposable
{
    readonly ClientServerPair _pair = new ClientServerPair().SignIn();
    readonly List<string> _answers = [];
    int _restarts;

    public HostTests()
    {
        _pair
            .GetService<GameMessenger>()
            .Subscribe<TaskSignal>(signal => _restarts += signal.TaskData is RestartTask { IsStarted: true } ? 1 : 0);
        _pair.GetService<HostController>().OnRealmStatusUpdated += _answers.Add;
    }

    public void Dispose() => _pair.Dispose();

    [Theory]
    [InlineData(4)]
    [InlineData(20)] // The client only sets its timer in the last five minutes.
    public void The_client_restarts_when_maintenance_begins(int minutes)
    {
        ScheduleMaintenance(minutes);
        _pair.Wait(TimeSpan.FromMinutes(minutes - 1));
        Assert.Equal(0, _restarts);
        _pair.Step(61 * 50);
        Assert.Equal(1, _restarts);
    }

    [Fact]
    public void Cancelled_maintenance_does_not_restart_the_client()
    {
        ScheduleMaintenance(4);
        _pair.Wait(TimeSpan.FromMinutes(2));
        ScheduleMaintenance(-120); // Its end has also passed, so there is none any more.
        _pair.Wait(TimeSpan.FromMinutes(10));
        Assert.Equal(0, _restarts);
        Assert.True(_answers.Count > 10);
    }

    [Theory]
    [InlineData(500, "", "HTTP status 500")]
    [InlineData(200, "", "Incorrect json")]
    [InlineData(200, "<html>", "Incorrect json")]
    public void An_invalid_realm_reply_reports_an_error_and_changes_nothing(int status, string body, string error)
    {
        AsyncServices.Http = new InlineHttpTransport(_ => new HttpReply(
            status,
            System.Text.Encoding.UTF8.GetBytes(body)
        ));
        _pair.Wait(TimeSpan.FromMinutes(2));
        Assert.Equal(error, _answers[^1]);
        Assert.True(_pair.GetService<HostController>().CurrentConnectData.IsRealmAvailable);
    }

    [Fact]
    public void The_sign_in_methods_of_an_account_are_loaded_from_the_service()
    {
        var profiles = _pair.GetService<PlayerPublicDataController>();
        Assert.True(profiles.GetOwnPlayerPublicData().IsCorrect);

        // The service only knows player 8. Its reply names the account, under which the client stores the data.
        const int account = 5;
        string reply =
            $$"""{"accountId":{{account}},"uuid":"u","authorizationMethods":[{{(int)AuthorizationMethods.STEAM}}]}""";
        AsyncServices.Http = new InlineHttpTransport(call => new HttpReply(
            call.Url.Contains("id=8&") ? 200 : 404,
            System.Text.Encoding.UTF8.GetBytes(reply)
        ));
        int updates = 0;
        profiles.SubscribeOnPlayerDataUpdate(account, () => updates++);

        profiles.UpdatePlayerData(account);
        _pair.Step(2);
        Assert.Null(profiles.GetPlayerPublicData(account));

        profiles.UpdatePlayerData(8);
        _pair.Step(2);
        Assert.True(profiles.GetPlayerPublicData(account).IsSocialPlatformLogin(AuthorizationMethods.STEAM));
        Assert.Equal(1, updates);
    }

    void ScheduleMaintenance(int minutes)
    {
        var start = _pair.Server.Time.Now.AddMinutes(minutes);
        _pair.Server.Game.ScheduleMaintenance(start, start.AddHours(1));
    }
}
